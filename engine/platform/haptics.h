#pragma once

#include <optional>

namespace engine {

class Haptics {
public:
    enum class Pattern { Selection, Success, Heavy };

    virtual ~Haptics() = default;
    void Play(Pattern pattern) {
        last_ = pattern;
        Rumble(pattern);
    }
    std::optional<Pattern> Last() const { return last_; }

private:
    virtual void Rumble(Pattern) {}

    std::optional<Pattern> last_;
};

}  // namespace engine
