#pragma once

#include <optional>

namespace engine {

// Vibration feedback. Desktop machines have none, so this only records the requests.
class Haptics {
public:
    enum class Pattern { Selection, Success, Heavy };

    void Play(Pattern pattern) { last_ = pattern; }
    std::optional<Pattern> Last() const { return last_; }

private:
    std::optional<Pattern> last_;
};

}  // namespace engine
