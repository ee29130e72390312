#include "engine/render/material.h"

#include "engine/data/json.h"
#include "engine/scene/authored.h"

namespace engine {
namespace {

unsigned changes = 0;

std::vector<std::string>& PropertyNames() {
    static std::vector<std::string> names;
    return names;
}

}  // namespace

std::shared_ptr<const Material> Material::Create(std::string shader) {
    const std::filesystem::path file = ShaderFile(shader);
    if (!std::filesystem::exists(file)) throw std::runtime_error("no shader " + shader);
    return std::make_shared<Material>(std::move(shader));
}

std::filesystem::path Material::ShaderFile(const std::string& shader) {
    return Resources::Get().Root() / "Shaders" / (shader + ".glsl");
}

int Material::PropertyId(std::string_view name) {
    auto& names = PropertyNames();
    const auto found = std::find(names.begin(), names.end(), name);
    if (found != names.end()) return static_cast<int>(found - names.begin());
    names.emplace_back(name);
    return static_cast<int>(names.size()) - 1;
}

float Material::GetFloat(int property) const {
    return GetColor(property).r;
}
void Material::SetFloat(int property, float value) const {
    SetColor(property, {value, 0, 0, 0});
}

Color Material::GetColor(int property) const {
    const auto found = values_.find(property);
    return found == values_.end() ? Color(0) : found->second;
}

void Material::SetColor(int property, Color value) const {
    Color& present = values_[property];
    if (present == value) return;
    present = value;
    ++changes;
}

unsigned Material::Changes() {
    return changes;
}

void FromText(std::string_view text, std::shared_ptr<const Material>& material) {
    if (text.empty())
        material = nullptr;
    else
        material = Resources::Get().Load<Material>(text);
}

std::shared_ptr<const Material> AssetReader<Material>::Read(const std::string&,
                                                            const std::filesystem::path& file) {
    const Json about = ReadJson(file);
    auto material = Material::Create(about.at("shader"));
    const Json values = about.value("values", Json::object());
    for (const auto& [name, value] : values.items()) {
        if (value.is_number()) {
            material->SetFloat(name, value);
        } else if (value.is_array()) {
            material->SetColor(name, {value.at(0), value.at(1), value.at(2), value.at(3)});
        } else {
            Color color;
            FromText(value.get<std::string>(), color);
            material->SetColor(name, color);
        }
    }
    return material;
}

}  // namespace engine
