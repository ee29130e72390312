#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <vector>

#include "engine/data/resources.h"

namespace engine {

// A parsed template or scene file (XML). Parsing also builds the objects once and discards them. So a broken
// binding or a misspelt field is reported when the file is loaded, with the file, component and field, and
// not when a screen opens.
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
// <object> creates a child object. An element in lower case, such as <image>, stands for the component Image:
// with a `name` it creates a child object with that component, and without one it adds the component to the
// surrounding object. Other elements inside a component are its records (fields.h).
//
// Attributes of an object: name; active="false"; position, rotation, scale ("1.2" or "1 1 1"). On a canvas it
// also has size, pivot, anchor or anchorMin and anchorMax, and fill="parent", "width" or "height", which
// stretches it over its parent. `margin` is then the distance from the edges: "left top right bottom",
// "horizontal vertical" or one number for all. If a component has a field with one of these names, write
// <object> with the component inside. Every component accepts enabled="false".
//
// <use> inserts the object of another template. Its attributes, and those of each <set path="…">, override
// the values of that template. component="Image" chooses between several components. Other elements inside
// <use> are added to the object.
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
