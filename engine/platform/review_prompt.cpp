#include "engine/platform/review_prompt.h"

#include "engine/platform/choice_card.h"

namespace engine {

void ReviewPrompt::Show(std::function<void()> done) {
    ShowChoiceCard("Thank you for playing!", {"Close"}, [done = std::move(done)](auto) { done(); });
}

}  // namespace engine
