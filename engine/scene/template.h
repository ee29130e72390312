#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <vector>

#include "engine/data/resources.h"

namespace engine {

// A parsed template or scene file (XML). Parsing also builds the objects once and throws them away, so that a
// broken binding or a misspelt field is an error here, naming file, component and field, and never when a
// screen opens.
//
//     <object name="ReportPanel" fill="parent">
//       <ReportPanel m_Back="Card" restY="272.36"/>       a component of that object with its fields
//       <image name="Card" anchor="0.5 0" size="1080 545" sprite="card">
//         <label name="Title" text="Report"/>
//         <Button/>
//       </image>
//       <use template="UIPrefab/Common/YellowButton" name="m_CancelBtn">
//         <set path="Label" text="Cancel"/>
//       </use>
//       <object name="m_RowPrefab" active="false"/>
//     </object>
//
// <object> makes a child object. An element in lower case names the component of that name in upper case:
// with a `name` it makes a child object that carries the component, without one it adds the component to the
// object around it. Any other element inside a component, or inside a named one, is a record of it
// (fields.h).
//
// Attributes of an object: name; active="false"; position, rotation, scale ("1.2" or "1 1 1"). On a canvas
// also size, pivot, anchor or anchorMin and anchorMax, and fill="parent", "width" or "height", which
// stretches it over its parent, less a margin: "left top right bottom", "horizontal vertical" or one number
// for all. They never reach the component of a named element; where it has a field of such a name, write
// <object> and the component inside. Every component takes enabled="false".
//
// <use> puts the object of another template there. Its own attributes and those of each <set path="…">
// replace what that template says; component="Image" tells which component is meant where there are several.
// Further elements inside <use> are added to the object.
//
// A scene file has a <scene> around its root objects.
class Template {
public:
    static std::shared_ptr<const Template> Parse(std::string path, const std::string& xml);
    ~Template();

    const std::string& Path() const { return path_; }
    const std::string& Name() const { return name_; }  // the file name without folder

private:
    friend class Instantiation;
    friend class TemplateReader;
    struct Node;

    Template();

    std::string path_;
    std::string name_;
    std::vector<Node> roots_;
};

template <>
struct AssetReader<Template> {
    static std::vector<std::string> Extensions() { return {".xml"}; }
    static std::shared_ptr<const Template> Read(const std::string& path, const std::filesystem::path& file);
};

// Allows a component to have a template as a field.
void FromText(std::string_view path, std::shared_ptr<const Template>& value);

}  // namespace engine
