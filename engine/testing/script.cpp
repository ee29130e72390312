#include "engine/testing/script.h"

#include <sstream>
#include <stdexcept>

#include "engine/scene/authored.h"
#include "engine/scene/scenes.h"

namespace engine {
namespace {

// The words of a line. Paths may contain blanks, so some steps take the whole rest.
class Words {
public:
    explicit Words(std::string_view text) : rest_(text) {}

    std::string_view Rest() const { return rest_; }
    std::string_view Next() {
        const std::string_view word = rest_.substr(0, rest_.find(' '));
        if (word.empty()) throw std::invalid_argument("something is missing at the end");
        rest_.remove_prefix(std::min(word.size() + 1, rest_.size()));
        return word;
    }
    template <class T>
    T Next() {
        T value{};
        FromText(Next(), value);
        return value;
    }
    Vec2 NextPoint() {
        const auto x = Next<float>();
        return {x, Next<float>()};
    }

private:
    std::string_view rest_;
};

void Play(Driver& driver, std::string_view step, Words words) {
    if (step == "show") {
        const auto shown = Resources::Get().Load<Template>(words.Next());
        Object::Instantiate(shown, words.Rest().empty() ? Ref<Object>() : &Driver::Find(words.Rest()));
        driver.Step();
    } else if (step == "scene") {
        Scenes::Get().Load(std::string(words.Rest()));
        driver.Step();
    } else if (step == "wait") {
        driver.StepSeconds(words.Next<float>());
    } else if (step == "until") {
        const auto isThere = [&] {
            const Ref<Object> object = Object::FindInScene(words.Rest());
            return object && object->IsActiveInHierarchy();
        };
        if (!driver.StepUntil(isThere, 30)) throw std::runtime_error("the object didn't appear in time");
    } else if (step == "tap") {
        if (words.Rest().starts_with('/')) {
            driver.Tap(words.Rest());
        } else {
            driver.Tap(words.NextPoint());
        }
    } else if (step == "drag") {
        const Vec2 from = words.NextPoint();
        driver.Drag(from, words.NextPoint());
    } else if (step == "hold") {
        driver.Press(words.NextPoint());
        driver.StepSeconds(words.Next<float>());
        driver.Release();
        driver.Step();
    } else if (step == "wheel") {
        const Vec2 at = words.NextPoint();
        driver.Wheel(at, words.Next<float>());
    } else if (step == "type") {
        driver.Type(std::string(words.Rest()));
    } else if (step == "key") {
        driver.PressKey(static_cast<Key>(words.Next<int>()));
    } else if (step == "resize") {
        driver.Resize(glm::ivec2(words.NextPoint()));
    } else if (step == "picture") {
        driver.TakePicture().Save(words.Rest());
    } else {
        throw std::invalid_argument("there is no such step");
    }
}

}  // namespace

void PlayScript(Driver& driver, const std::string& script) {
    std::istringstream lines(script);
    int number = 0;
    for (std::string line; std::getline(lines, line);) {
        ++number;
        if (line.empty() || line.front() == '#') continue;
        Words words(line);
        try {
            const std::string_view step = words.Next();
            Play(driver, step, words);
        } catch (const std::exception& error) {
            throw std::runtime_error(fmt::format("line {}, \"{}\": {}", number, line, error.what()));
        }
    }
}

}  // namespace engine
