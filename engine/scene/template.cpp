#include "engine/scene/template.h"

#include <fmt/format.h>

#include <cctype>
#include <cstring>
#include <pugixml.hpp>
#include <stdexcept>

#include "engine/data/files.h"
#include "engine/scene/instantiation.h"
#include "engine/scene/template_node.h"

namespace engine {
namespace {

// Marks the object of a nested template after it was inserted.
constexpr const char* kScope = "scope";

constexpr std::string_view kObjectAttributes[] = {"name", "active", "position", "rotation",  "scale",
                                                  "size", "pivot",  "anchor",   "anchorMin", "anchorMax",
                                                  "fill", "margin", kScope};

bool IsObjectAttribute(std::string_view name) {
    return std::ranges::find(kObjectAttributes, name) != std::end(kObjectAttributes);
}

std::string ClassOf(const pugi::xml_node& element) {
    std::string name = element.name();
    name[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(name[0])));
    return name;
}

bool IsNamedWidget(const pugi::xml_node& element) {
    return std::islower(static_cast<unsigned char>(element.name()[0])) && element.attribute("name") &&
           ComponentType::TryFind(ClassOf(element));
}

bool IsObject(const pugi::xml_node& element) {
    return std::strcmp(element.name(), "object") == 0 || IsNamedWidget(element);
}

bool IsScene(const pugi::xml_node& root) {
    return std::strcmp(root.name(), "scene") == 0;
}

// Returns the file name without its folder.
std::string NameOf(const std::string& path) {
    return path.substr(path.find_last_of('/') + 1);
}

template <class T>
bool Read(const pugi::xml_node& element, const char* name, std::optional<T>& value) {
    const pugi::xml_attribute attribute = element.attribute(name);
    if (!attribute) return false;
    try {
        FromText(attribute.value(), value.emplace());
    } catch (const std::exception& error) {
        throw std::runtime_error(
            fmt::format("\"{}\" of \"{}\": {}", name, element.attribute("name").value(), error.what()));
    }
    return true;
}

}  // namespace

// The XML of a template with its nested templates inserted. Templates that use it copy from it. It takes a
// lot of memory, and is released with other unused resources once all templates are read.
struct TemplateSource {
    TemplateSource(const std::string& path, const std::string& text);

    pugi::xml_document xml;
};

template <>
struct AssetReader<TemplateSource> {
    static std::vector<std::string> Extensions() { return AssetReader<Template>::Extensions(); }
    static std::shared_ptr<const TemplateSource> Read(const std::string& path,
                                                      const std::filesystem::path& file) {
        return std::make_shared<TemplateSource>(path, ReadFile(file));
    }
};

class TemplateReader {
public:
    using Node = Template::Node;

    // Replaces each <use> below `parent` by the template that it names.
    static void PutInNested(pugi::xml_node parent) {
        for (pugi::xml_node element = parent.first_child(); element;) {
            const pugi::xml_node next = element.next_sibling();
            if (element.type() == pugi::node_pcdata) {
                throw std::runtime_error(fmt::format("stray text \"{}\"", element.value()));
            }
            PutInNested(element);
            if (std::strcmp(element.name(), "use") == 0) {
                PutIn(parent, element);
                parent.remove_child(element);
            }
            element = next;
        }
    }

    static Node ReadObject(const pugi::xml_node& element) {
        Node node;
        node.name = element.attribute("name").value();
        node.ownScope = element.attribute(kScope).as_bool();
        if (std::optional<bool> active; Read(element, "active", active)) node.active = *active;
        if (std::optional<float> one; element.attribute("scale") &&
                                      !std::strchr(element.attribute("scale").value(), ' ') &&
                                      Read(element, "scale", one)) {
            node.scale = Vec3(*one, *one, *one);
        } else {
            Read(element, "scale", node.scale);
        }
        ReadTurn(element, node);
        ReadPosition(element, node);
        ReadRect(element, node);

        if (IsNamedWidget(element)) {
            AddComponent(node, element, true);
        } else {
            for (const pugi::xml_attribute& attribute : element.attributes()) {
                if (!IsObjectAttribute(attribute.name())) {
                    throw std::runtime_error(
                        fmt::format("object \"{}\" has no attribute \"{}\"", node.name, attribute.name()));
                }
            }
        }
        for (const pugi::xml_node& child : element.children()) {
            if (IsObject(child)) {
                node.children.push_back(ReadObject(child));
            } else if (ComponentType::TryFind(ClassOf(child))) {
                AddComponent(node, child, false);
            } else if (!IsNamedWidget(element)) {
                throw std::runtime_error(
                    fmt::format("there is no component \"{}\" for \"{}\"", ClassOf(child), node.name));
            }
        }
        return node;
    }

private:
    static void ReadTurn(const pugi::xml_node& element, Node& node) {
        const pugi::xml_attribute rotation = element.attribute("rotation");
        if (std::optional<float> flat; rotation && !std::strchr(rotation.value(), ' ')) {
            Read(element, "rotation", flat);
            node.rotation = Vec3(0, 0, *flat);
        } else {
            Read(element, "rotation", node.rotation);
        }
    }

    static void ReadPosition(const pugi::xml_node& element, Node& node) {
        const std::string_view text = element.attribute("position").value();
        if (std::ranges::count(text, ' ') == 1) {
            std::optional<Vec2> flat;
            Read(element, "position", flat);
            node.position = Vec3(*flat, 0);
        } else {
            Read(element, "position", node.position);
        }
    }

    static void ReadRect(const pugi::xml_node& element, Node& node) {
        node.onCanvas |= Read(element, "pivot", node.pivot);
        node.onCanvas |= Read(element, "size", node.size);
        if (Read(element, "anchor", node.anchorMin)) node.anchorMax = node.anchorMin;
        Read(element, "anchorMin", node.anchorMin);
        Read(element, "anchorMax", node.anchorMax);
        node.onCanvas |= node.anchorMin || node.anchorMax;

        const std::string_view fill = element.attribute("fill").value();
        node.fillsWidth = fill == "parent" || fill == "width";
        node.fillsHeight = fill == "parent" || fill == "height";
        if (!fill.empty() && !node.fillsWidth && !node.fillsHeight) {
            throw std::runtime_error(fmt::format("\"{}\" can't fill \"{}\"", node.name, fill));
        }
        node.onCanvas |= !fill.empty();
        if (Read(element, "margin", node.margin) && fill.empty()) {
            throw std::runtime_error(fmt::format("\"{}\" has a margin but fills nothing", node.name));
        }
    }

    static void AddComponent(Node& node, const pugi::xml_node& element, bool ofNamed) {
        const ComponentType& type = ComponentType::Find(ClassOf(element));
        auto read = std::make_shared<Element>(element.name());
        Fill(*read, element, ofNamed);
        const bool enabled = read->Value("enabled", true);
        node.onCanvas |= type.traits->needsRect;
        node.components.push_back({&type, std::move(read), enabled});
    }

    static void Fill(Element& filled, const pugi::xml_node& element, bool ofNamed) {
        for (const pugi::xml_attribute& attribute : element.attributes()) {
            if (ofNamed && IsObjectAttribute(attribute.name())) continue;
            filled.Add(attribute.name(), attribute.value());
        }
        for (const pugi::xml_node& child : element.children()) {
            if (ofNamed && (IsObject(child) || ComponentType::TryFind(ClassOf(child)))) continue;
            Element record(child.name());
            Fill(record, child, false);
            filled.Add(std::move(record));
        }
    }

    static void PutIn(pugi::xml_node parent, const pugi::xml_node& use) {
        const std::string path = use.attribute("template").value();
        const auto nested = Resources::Get().Load<Template>(path);
        if (!nested) throw std::runtime_error("there is no template \"" + path + "\"");
        if (nested->roots_.size() != 1) throw std::runtime_error("\"" + path + "\" is a scene");
        const auto source = Resources::Get().Load<TemplateSource>(path);
        pugi::xml_node object = parent.insert_copy_before(source->xml.document_element(), use);
        for (const pugi::xml_attribute& attribute : use.attributes()) {
            if (std::strcmp(attribute.name(), "template") != 0) Set(object, attribute, {});
        }
        for (const pugi::xml_node& change : use.children()) {
            if (std::strcmp(change.name(), "set") != 0) {
                object.append_copy(change);
                continue;
            }
            const std::string_view target = change.attribute("path").value();
            const pugi::xml_node changed = target.empty() || target == "." ? object : Find(object, target);
            if (!changed) throw std::runtime_error(fmt::format("\"{}\" has no \"{}\" to set", path, target));
            const std::string_view component = change.attribute("component").value();
            for (const pugi::xml_attribute& attribute : change.attributes()) {
                const std::string_view name = attribute.name();
                if (name != "path" && name != "component") Set(changed, attribute, component);
            }
        }
    }

    static pugi::xml_node Find(const pugi::xml_node& parent, std::string_view path) {
        for (const pugi::xml_node& child : parent.children()) {
            const std::string_view name = child.attribute("name").value();
            if (!IsObject(child) || !path.starts_with(name)) continue;
            if (path.size() == name.size()) return child;
            if (path[name.size()] != '/') continue;
            if (const pugi::xml_node found = Find(child, path.substr(name.size() + 1))) return found;
        }
        return {};
    }

    static void Set(pugi::xml_node object, const pugi::xml_attribute& change, std::string_view component) {
        pugi::xml_node target;
        if (component.empty() && IsObjectAttribute(change.name())) {
            target = object;
        } else {
            // Changes the component that `component` names, or else the one that already has this attribute,
            // or else the only one. For a widget such as <image>, that is the widget itself.
            std::vector<pugi::xml_node> candidates;
            if (IsNamedWidget(object)) candidates.push_back(object);
            for (const pugi::xml_node& child : object.children()) {
                if (!IsObject(child) && ComponentType::TryFind(ClassOf(child))) candidates.push_back(child);
            }
            std::vector<pugi::xml_node> fitting;
            for (const pugi::xml_node& candidate : candidates) {
                const bool fits = component.empty() ? !candidate.attribute(change.name()).empty()
                                                    : ClassOf(candidate) == component;
                if (fits) fitting.push_back(candidate);
            }
            if (fitting.empty() && component.empty()) fitting = candidates;
            if (fitting.size() != 1 && !(component.empty() && IsNamedWidget(object))) {
                throw std::runtime_error(fmt::format("it is unclear which component of \"{}\" has \"{}\"",
                                                     object.attribute("name").value(), change.name()));
            }
            target = fitting.front();
        }
        pugi::xml_attribute attribute = target.attribute(change.name());
        if (!attribute) attribute = target.append_attribute(change.name());
        attribute.set_value(change.value());
    }
};

void Template::Node::CheckAllRead() const {
    for (const Component& component : components) component.element->CheckAllRead();
    for (const Node& child : children) child.CheckAllRead();
}

void Template::Node::Place(Object& object) const {
    Transform& transform = object.GetTransform();
    if (rotation) transform.SetLocalRotation(*rotation);
    if (scale) transform.SetLocalScale(*scale);
    if (!object.HasRect()) {
        if (position) transform.SetLocalPosition(*position);
        return;
    }
    Rect& rect = object.GetRect();
    Vec2 min = anchorMin.value_or(rect.AnchorMin()), max = anchorMax.value_or(rect.AnchorMax());
    if (fillsWidth) min.x = 0, max.x = 1;
    if (fillsHeight) min.y = 0, max.y = 1;
    rect.SetAnchors(min, max);
    if (pivot) rect.SetPivot(*pivot);

    const Padding inset = margin.value_or(Padding());
    Vec3 place = position.value_or(Vec3(0));
    const Vec2 middle = rect.Pivot();
    Vec2 delta(0);
    if (size) {
        delta = *size;
    } else if (fillsWidth != fillsHeight) {
        delta = rect.SizeDelta();  // read once, since each read completes pending layout
    }
    if (fillsWidth) {
        delta.x = -inset.left - inset.right;
        place.x += inset.left + middle.x * delta.x;
    }
    if (fillsHeight) {
        delta.y = -inset.top - inset.bottom;
        place.y += inset.bottom + middle.y * delta.y;
    }
    if (size || fillsWidth || fillsHeight) rect.SetSizeDelta(delta);
    rect.SetAnchoredPosition3D(place);
}

TemplateSource::TemplateSource(const std::string& path, const std::string& text) {
    const pugi::xml_parse_result parsed = xml.load_buffer(text.data(), text.size());
    if (!parsed) {
        const auto line =
            1 + std::ranges::count(text.substr(0, static_cast<std::size_t>(parsed.offset)), '\n');
        throw std::runtime_error(fmt::format("line {}: {}", line, parsed.description()));
    }
    TemplateReader::PutInNested(xml);
    pugi::xml_node root = xml.document_element();
    if (IsScene(root)) return;
    if (!root.attribute("name")) root.append_attribute("name") = NameOf(path).c_str();
    root.remove_attribute(kScope);
    root.append_attribute(kScope) = true;
}

Template::Template() = default;
Template::~Template() = default;

std::shared_ptr<const Template> Template::Parse(std::string path, const std::string& xml) {
    const std::shared_ptr<Template> result(new Template);
    result->path_ = std::move(path);
    result->name_ = NameOf(result->path_);
    try {
        const TemplateSource source(result->path_, xml);
        const pugi::xml_node root = source.xml.document_element();
        if (IsScene(root)) {
            for (const pugi::xml_node& object : root.children()) {
                result->roots_.push_back(TemplateReader::ReadObject(object));
            }
        } else {
            result->roots_.push_back(TemplateReader::ReadObject(root));
        }
        Instantiation::Check(*result);
        for (const Node& node : result->roots_) node.CheckAllRead();
    } catch (const std::exception& error) {
        throw std::runtime_error(fmt::format("template \"{}\": {}", result->path_, error.what()));
    }
    return result;
}

std::shared_ptr<const Template> AssetReader<Template>::Read(const std::string& path,
                                                            const std::filesystem::path& file) {
    return Template::Parse(path, ReadFile(file));
}

void FromText(std::string_view path, std::shared_ptr<const Template>& value) {
    value = Resources::Get().Load<Template>(path);
    if (!value) throw std::runtime_error(fmt::format("there is no template \"{}\"", path));
}

}  // namespace engine
