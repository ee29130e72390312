#pragma once

#include <memory>
#include <string>

namespace engine {

class Object;

// A parsed template file (XML): an element per object, components as child elements. Parsing also builds the
// template once and throws it away, so that a broken binding is an error here, naming file, component and
// field, and never when a screen opens.
class Template {
public:
    static std::shared_ptr<const Template> Parse(std::string path, const std::string& xml);

    const std::string& Path() const { return path_; }
    const std::string& Name() const { return name_; }  // the file name without folder
    struct Node;
    const Node& Root() const { return *root_; }

    ~Template();

private:
    Template() = default;

    std::string path_;
    std::string name_;
    std::unique_ptr<Node> root_;
};

}  // namespace engine
