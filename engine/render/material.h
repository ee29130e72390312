#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/math.h"
#include "engine/data/resources.h"

namespace engine {

// A shader of assets/Shaders with values for its properties (uniforms). Materials that are loaded by path are
// shared, so a change affects everything that uses them. Values can be set through a pointer to const, which
// is what Resources returns.
class Material {
public:
    // Creates a material that isn't shared. Throws for an unknown shader.
    static std::shared_ptr<const Material> Create(std::string shader);
    std::shared_ptr<const Material> Copy() const { return std::make_shared<Material>(*this); }

    // Returns the same number for the same name as long as the program runs.
    static int PropertyId(std::string_view name);

    float GetFloat(int property) const;  // 0 if it was never set
    float GetFloat(std::string_view name) const { return GetFloat(PropertyId(name)); }
    void SetFloat(int property, float value) const;
    void SetFloat(std::string_view name, float value) const { SetFloat(PropertyId(name), value); }

    Color GetColor(int property) const;
    Color GetColor(std::string_view name) const { return GetColor(PropertyId(name)); }
    void SetColor(int property, Color value) const;
    void SetColor(std::string_view name, Color value) const { SetColor(PropertyId(name), value); }

    // Increases with every change to any material.
    static unsigned Changes();

    static std::filesystem::path ShaderFile(const std::string& shader);
    const std::string& Shader() const { return shader_; }
    const std::map<int, Color>& Values() const { return values_; }  // a number is in the first component

    explicit Material(std::string shader) : shader_(std::move(shader)) {}

private:
    std::string shader_;
    mutable std::map<int, Color> values_;
};

void FromText(std::string_view text, std::shared_ptr<const Material>& material);

// {"shader": "Grey", "values": {"_Amount": 1, "_Tint": "#FFFFFF", "_ColorHDR": [2, 1.6, 1, 1]}}
template <>
struct AssetReader<Material> {
    static std::vector<std::string> Extensions() { return {".json"}; }
    static std::shared_ptr<const Material> Read(const std::string& path, const std::filesystem::path& file);
};

}  // namespace engine
