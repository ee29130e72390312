#pragma once

#include <deque>
#include <utility>
#include <vector>

#include "engine/core/ref.h"
#include "engine/scene/authored.h"

namespace engine {

class Object;

// An ordered list of references, as BindAll fills it.
template <class T>
class Refs : public std::vector<Ref<T>> {
public:
    Refs() = default;
    template <class Binding>
    requires requires(const Binding& binding, Refs& self) { binding.BindTo(self); }
    Refs(const Binding& binding) { binding.BindTo(*this); }
};

// Small records authored as child elements of a component, as List fills them. They never move, so that
// their own references can be bound in place.
template <class T>
class Records : public std::deque<T> {
public:
    Records() = default;
    Records(const Records&) = delete;
    template <class Binding>
    requires requires(const Binding& binding, Records& self) { binding.BindTo(self); }
    Records(const Binding& binding) { binding.BindTo(*this); }
};

// Base of what takes its parts and values from a template: components, and small records inside them.
//
//     Ref<Image> m_Icon = Bind("m_Icon");            // the descendant of that name, unless the template
//                                                    // gives another path in the attribute "m_Icon"
//     Ref<Label> m_Hint = BindOptional("m_Hint");    // may be absent
//     Refs<Button> m_Tabs = BindAll("m_Tabs");       // the attribute lists paths; "path/*" takes all
//     children float m_RestY = Value("restY", 0.f);           // any type that a FromText reads Records<Step>
//     m_Steps = List("step");          // a record (a Fields class) per child element <step>
//
// Values are there in the constructor already; references before OnCreate, and before any caller can touch
// the component. A part that is missing, ambiguous or of another type fails the loading of the template.
class Fields {
public:
    virtual ~Fields() = default;

protected:
    class Binding {
    public:
        template <class T>
        void BindTo(Ref<T>& field) const;
        template <class T>
        void BindTo(Refs<T>& field) const;

        const char* name;
        bool optional = false;
    };
    class Children {
    public:
        template <class T>
        void BindTo(Records<T>& field) const {
            Authored::Current().EachChild(element, [&field] { field.emplace_back(); });
        }

        const char* element;
    };

    static Binding Bind(const char* name) { return {name, false}; }
    static Binding BindOptional(const char* name) { return {name, true}; }
    static Binding BindAll(const char* name) { return {name, true}; }
    static Children List(const char* element) { return {element}; }
    template <class T>
    static T Value(const char* name, T fallback) {
        return Authored::Current().Value(name, std::move(fallback));
    }
};

}  // namespace engine
