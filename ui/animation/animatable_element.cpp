#include "ui/animation/animatable_element.h"

#include "ui/animation/animation_manager.h"

namespace braxel {

void IAnimatableElement::Initialize(const std::string& categoryName) {
    categoryName_ = categoryName;
    Subscribe();
}

void IAnimatableElement::Subscribe() {
    if (!ExcludeFromAnimationManager()) AnimationManager::Instance().SubscribeAnimatableElement(this);
}

void IAnimatableElement::Unsubscribe() {
    if (!ExcludeFromAnimationManager()) AnimationManager::UnsubscribeAnimatableElement(this);
}

}  // namespace braxel
