#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/scene/authored.h"

namespace engine {

// The element of a template file for one component or record.
class Element : public Authored {
public:
    explicit Element(std::string name) : name_(std::move(name)) {}

    void Add(std::string name, std::string value) {
        attributes_.push_back({std::move(name), std::move(value)});
    }
    void Add(Element child) { children_.push_back(std::move(child)); }

    const std::string& Name() const { return name_; }
    std::optional<std::string_view> Attribute(std::string_view name) const override;
    void EachChild(std::string_view element, const std::function<void()>& make) const override;

    // Throws if an attribute or child was never read, since its name must be misspelt.
    void CheckAllRead() const;

private:
    struct Entry {
        std::string name, value;
        mutable bool read = false;
    };

    std::string name_;
    std::vector<Entry> attributes_;
    std::vector<Element> children_;
    mutable bool read_ = false;
};

// Makes an element the current one, from which fields are read, until the end of the scope.
class Reading {
public:
    explicit Reading(const Authored* element);
    ~Reading();
    Reading(const Reading&) = delete;

private:
    const Authored* before_;
};

}  // namespace engine
