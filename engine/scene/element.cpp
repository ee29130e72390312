#include "engine/scene/element.h"

#include <fmt/format.h>

#include <stdexcept>

namespace engine {
namespace {

class Nothing : public Authored {
public:
    std::optional<std::string_view> Attribute(std::string_view) const override { return {}; }
    void EachChild(std::string_view, const std::function<void()>&) const override {}
};

const Nothing nothing;
const Authored* currentElement = &nothing;

}  // namespace

const Authored& Authored::Current() {
    return *currentElement;
}

Reading::Reading(const Authored* element)
    : before_(std::exchange(currentElement, element ? element : &nothing)) {}

Reading::~Reading() {
    currentElement = before_;
}

std::optional<std::string_view> Element::Attribute(std::string_view name) const {
    for (const Entry& entry : attributes_) {
        if (entry.name != name) continue;
        entry.read = true;
        return entry.value;
    }
    return {};
}

void Element::EachChild(std::string_view element, const std::function<void()>& make) const {
    for (const Element& child : children_) {
        if (child.name_ != element) continue;
        child.read_ = true;
        const Reading reading(&child);
        make();
    }
}

void Element::CheckAllRead() const {
    for (const Entry& entry : attributes_) {
        if (!entry.read) throw std::runtime_error(fmt::format("<{}> has no field \"{}\"", name_, entry.name));
    }
    for (const Element& child : children_) {
        if (!child.read_) {
            throw std::runtime_error(
                fmt::format("<{}> is neither a component nor a record of <{}>", child.name_, name_));
        }
        child.CheckAllRead();
    }
}

}  // namespace engine
