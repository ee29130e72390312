#include "engine/platform/choice_card.h"

#include "engine/core/log.h"
#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "engine/scene/template.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"

namespace engine {

class ChoiceCard : public Component {
public:
    using Done = std::function<void(std::optional<std::size_t>)>;

    void Fill(const std::string& title, const std::vector<std::string>& choices, Done done) {
        done_ = std::move(done);
        title_->SetText(title);
        backdrop_->onClick.Add(this, [this] { Close({}); });
        for (std::size_t i = 0; i < choices.size(); ++i) {
            Object& choice = choice_->GetObject().Copy(choice_->GetObject().Parent());
            choice.Find<Label>("Text")->SetText(choices[i]);
            choice.Get<Button>()->onClick.Add(this, [this, i] {
                if (playChoiceSound) playChoiceSound();
                Close(i);
            });
            choice.SetActive(true);
        }
    }

    // A scene change closes the card without a choice.
    void OnDestroy() override {
        if (const Done done = std::exchange(done_, {})) done({});
    }

private:
    void Close(std::optional<std::size_t> choice) {
        const Done done = std::exchange(done_, {});
        GetObject().Destroy();
        if (done) done(choice);
    }

    Ref<Button> backdrop_ = Bind("Backdrop");
    Ref<Label> title_ = Bind("Title");
    Ref<Button> choice_ = Bind("Choice");
    Done done_;
};

REGISTER_COMPONENT(ChoiceCard);

void ShowChoiceCard(const std::string& title, const std::vector<std::string>& choices,
                    ChoiceCard::Done done) {
    const auto card = Resources::Get().Load<Template>("UIPrefab/ChoiceCard");
    if (!card) {
        log::Error("the choice card is missing");
        return done({});
    }
    Object::Instantiate(*card).Get<ChoiceCard>()->Fill(title, choices, std::move(done));
}

}  // namespace engine
