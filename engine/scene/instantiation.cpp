#include "engine/scene/instantiation.h"

#include <fmt/format.h>

#include <stdexcept>

#include "engine/scene/template_node.h"
#include "engine/scene/world.h"

namespace engine {

// A field that refers to a part, and the template's path to that part.
struct Instantiation::Reference {
    Component* component = nullptr;
    Part part;
    const char* name;
    std::optional<std::string> path;
    Fields::Presence presence;
};

std::vector<Instantiation::Reference>* Instantiation::noting = nullptr;

void Fields::NotePart(Part part, const char* name, Presence presence) {
    if (!Instantiation::noting) return;  // a record that code creates directly
    std::optional<std::string> path;
    if (const auto text = Authored::Current().Attribute(name)) path = *text;
    Instantiation::noting->push_back({nullptr, part, name, std::move(path), presence});
}

// ---- Finding parts

struct Instantiation::Search {
    void Descend(const Object& object, bool direct) {
        for (const auto& child : object.children_) {
            if (Object* found = child->Match(path)) {
                ++(direct ? directMatches : deeperMatches);
                if (direct ? directMatches == 1 : directMatches == 0) match = found;
            }
            if (!child->ownScope_) Descend(*child, false);
        }
    }

    // Returns null if there is no such object.
    static Object* Find(Object& start, std::string_view path, const Roots* sceneRoots) {
        if (path == ".") return &start;
        if (path.starts_with('/')) {
            Object* root = &start;
            while (!root->ownScope_ && root->parent_) root = root->parent_;
            path.remove_prefix(1);
            if (!root->ownScope_) {
                return sceneRoots ? Object::Follow(*sceneRoots, path) : Object::FindInScene(path).Get();
            }
            return path.empty() ? root : Object::Follow(root->children_, path);
        }
        Search search{path};
        search.Descend(start, true);
        if (search.directMatches > 1 || (search.directMatches == 0 && search.deeperMatches > 1)) {
            throw std::runtime_error(fmt::format("there are several \"{}\" below it", path));
        }
        return search.match;
    }

    std::string_view path;
    int directMatches = 0, deeperMatches = 0;
    Object* match = nullptr;
};

namespace {

// Calls `use` for each of the comma-separated paths.
void EachPath(std::string_view paths, const std::function<void(std::string_view)>& use) {
    constexpr std::string_view kBlank = " \n\t";
    while (!paths.empty()) {
        std::string_view path = paths.substr(0, paths.find(','));
        paths.remove_prefix(std::min(path.size() + 1, paths.size()));
        path.remove_prefix(std::min(path.find_first_not_of(kBlank), path.size()));
        path = path.substr(0, path.find_last_not_of(kBlank) + 1);
        if (!path.empty()) use(path);
    }
}

}  // namespace

void Instantiation::Bind(const Reference& reference) const {
    Object& start = *reference.component->object_;
    const auto find = [&](std::string_view path) -> Object& {
        if (Object* found = Search::Find(start, path, sceneRoots_)) return *found;
        throw std::runtime_error(fmt::format("there is no \"{}\" below it", path));
    };
    const auto take = [&](Object& object) {
        const auto offer = [&](Tracked& candidate) {
            return reference.part.operations->take(reference.part.field, candidate);
        };
        if (offer(object) || offer(*object.transform_)) return;
        for (const auto& component : object.components_) {
            if (offer(*component)) return;
        }
        throw std::runtime_error(fmt::format("\"{}\" is not of the field's type", object.Path()));
    };

    if (reference.presence == Fields::Presence::List) {
        EachPath(reference.path.value_or(std::string(reference.name) + "/*"), [&](std::string_view path) {
            if (!path.ends_with("/*")) return take(find(path));
            for (const auto& child : find(path.substr(0, path.size() - 2)).children_) take(*child);
        });
    } else if (reference.presence == Fields::Presence::Needed) {
        take(find(reference.path.value_or(reference.name)));
    } else if (!reference.path) {
        if (Object* found = Search::Find(start, reference.name, sceneRoots_)) take(*found);
    } else if (!reference.path->empty()) {
        take(find(*reference.path));
    }
}

void Instantiation::Bind() const {
    for (const Reference& reference : references_) {
        try {
            Bind(reference);
        } catch (const std::exception& error) {
            throw std::runtime_error(fmt::format("{}.{} of \"{}\": {}",
                                                 ComponentType::NameOf(*reference.component), reference.name,
                                                 reference.component->object_->Path(), error.what()));
        }
    }
}

// ---- Building

Component& Instantiation::Make(Object& object, const ComponentClass& type,
                               std::shared_ptr<const Element> element) {
    const std::size_t first = references_.size();
    struct Noting {
        explicit Noting(std::vector<Reference>* list) : before(std::exchange(noting, list)) {}
        ~Noting() { noting = before; }
        std::vector<Reference>* before;
    } whileConstructing(&references_);
    const Reading reading(element.get());

    Component& component = object.Construct(type, std::move(element));
    component.parts_.reserve(references_.size() - first);
    for (std::size_t i = first; i < references_.size(); ++i) {
        references_[i].component = &component;
        component.parts_.push_back(references_[i].part);
    }
    return component;
}

std::unique_ptr<Object> Instantiation::Build(const Template::Node& node, Object* parent) {
    std::unique_ptr<Object> built(new Object(node.name, node.onCanvas || (parent && parent->rect_)));
    Object& object = *built;
    object.parent_ = parent;
    object.active_ = node.active;
    object.ownScope_ = node.ownScope;
    object.components_.reserve(node.components.size());
    for (const Template::Node::Component& component : node.components) {
        Make(object, *component.type->traits, component.element).enabled_ = component.enabled;
    }
    node.Place(object);
    object.children_.reserve(node.children.size());
    for (const Template::Node& child : node.children) object.children_.push_back(Build(child, &object));
    return built;
}

Instantiation::Roots Instantiation::Build(const Template& source, Object* parent) {
    Roots roots;
    for (const Template::Node& node : source.roots_) roots.push_back(Build(node, parent));
    sceneRoots_ = &roots;
    Bind();
    sceneRoots_ = nullptr;
    return roots;
}

void Instantiation::Show(Roots roots, Object* parent) const {
    std::vector<Object*> shown;
    for (std::unique_ptr<Object>& root : roots) {
        Object& object = *root;
        shown.push_back(&object);
        object.PutInto(parent, std::move(root));
    }
    Object::Activate(shown);
}

Object& Instantiation::OfTemplate(const Template& source, Object* parent) {
    if (source.roots_.size() != 1) {
        throw std::logic_error("\"" + source.Path() + "\" is a scene, not one object");
    }
    Instantiation instantiation;
    Roots roots = instantiation.Build(source, parent);
    Object& object = *roots.front();
    instantiation.Show(std::move(roots), parent);
    return object;
}

void Instantiation::OfScene(const Template& source) {
    Instantiation instantiation;
    instantiation.Show(instantiation.Build(source, nullptr), nullptr);
}

void Instantiation::Check(const Template& source) {
    Instantiation().Build(source, nullptr);
}

Component& Instantiation::AddComponent(Object& object, const ComponentClass& type) {
    Instantiation instantiation;
    Component& component = instantiation.Make(object, type, nullptr);
    try {
        instantiation.Bind();
    } catch (...) {
        object.components_.pop_back();
        throw;
    }
    return component;
}

// ---- Copying

std::unique_ptr<Object> Instantiation::Copy(const Object& original, Object* parent) {
    std::unique_ptr<Object> copied(new Object(original.name_, original.rect_ || (parent && parent->rect_)));
    Object& object = *copied;
    object.parent_ = parent;
    object.active_ = original.active_;
    object.ownScope_ = original.ownScope_;
    object.transform_->TakeOver(*original.transform_);
    twins_.emplace(original.GetLife().slot, &object);
    twins_.emplace(original.transform_->GetLife().slot, object.transform_.get());
    for (const auto& component : original.components_) {
        Component& copy = Make(object, *component->class_, component->element_);
        copy.enabled_ = component->enabled_;
        copied_.emplace_back(component.get(), &copy);
        twins_.emplace(component->GetLife().slot, &copy);
    }
    for (const auto& child : original.children_) object.children_.push_back(Copy(*child, &object));
    return copied;
}

void Instantiation::CopyState() {
    const Part::Twin twin = [this](const Life& life) -> Tracked* {
        const auto found = life.IsOver() ? twins_.end() : twins_.find(life.slot);
        return found == twins_.end() ? nullptr : found->second;
    };
    for (const auto& [original, copy] : copied_) {
        for (std::size_t i = 0; i < copy->parts_.size(); ++i) {
            copy->parts_[i].operations->copy(copy->parts_[i].field, original->parts_[i].field, twin);
        }
    }
    for (const auto& [original, copy] : copied_) copy->CopyFrom(*original);
}

Object& Instantiation::OfLive(const Object& original, Object* parent) {
    if (original.GetLife().IsOver()) throw NullReference("a copied object");
    Instantiation instantiation;
    Roots roots;
    roots.push_back(instantiation.Copy(original, parent));
    instantiation.CopyState();
    Object& object = *roots.front();
    instantiation.Show(std::move(roots), parent);
    return object;
}

}  // namespace engine
