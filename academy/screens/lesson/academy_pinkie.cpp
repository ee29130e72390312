#include "academy/screens/lesson/academy_pinkie.h"

#include <algorithm>
#include <array>

#include "engine/data/resources.h"
#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "engine/text/unicode.h"
#include "ui/animation/ui_animated_element.h"

namespace braxel {
namespace {

constexpr std::array kFaces{"Default", "Cute",   "Derp",  "Hearts",    "Shocked",
                            "Sword",   "Knight", "Stars", "Surprised", "Approving"};

}  // namespace

AcademyPinkie::Expression AcademyPinkie::Parse(std::string_view name) {
    const auto found = std::ranges::find(kFaces, engine::ToLower(name), engine::ToLower);
    return found == kFaces.end() ? Expression::Default : Expression(found - kFaces.begin());
}

void AcademyPinkie::PlayPinkie(Expression expression) {
    if (currentPinkie) {
        const auto shown = currentPinkie->Get<UIAnimatedElement>();
        if (expression == m_Expression) {
            shown->PlayAnimation("Jump");
            return;
        }
        shown->OnAnimationFinish.Add(&*shown, [old = currentPinkie] { old->Destroy(); });
        shown->PlayAnimation("Out");
    }
    m_Expression = expression;
    currentPinkie = &pinkiePrefab->GetObject().Copy(&GetObject());
    currentPinkie->SetActive(true);
    currentPinkie->Get<engine::Image>()->SetSprite(engine::Resources::Get().Load<engine::Sprite>(
        std::string("Sprites/UISprite/Mascot/Green/") + kFaces[static_cast<std::size_t>(expression)]));
    currentPinkie->Get<UIAnimatedElement>()->PlayAnimation("In");
}

REGISTER_COMPONENT(AcademyPinkie);

}  // namespace braxel
