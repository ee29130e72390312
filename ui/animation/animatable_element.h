#pragma once

#include <string>
#include <vector>

namespace braxel {

// A part of a screen that plays small animations of its own by name. AnimationManager finds it by its
// category, as a rule the panel it belongs to, and its name.
class IAnimatableElement {
public:
    virtual ~IAnimatableElement() = default;

    const std::string& CategoryName() const { return categoryName_; }
    virtual const std::string& ElementName() const = 0;
    virtual bool ExcludeFromAnimationManager() const = 0;
    virtual std::vector<std::string> GetAnimationNames() const = 0;

    // Gives it its category and makes it known.
    virtual void Initialize(const std::string& categoryName);
    // After `delay` seconds; with `moveToStartOnPlay` it shows the beginning until then. Answers whether
    // there is such an animation.
    virtual bool PlayAnimation(const std::string& animationName, float delay = 0,
                               bool moveToStartOnPlay = true) = 0;
    // Shows one moment of the animation, from 0 to 1.
    virtual bool SetElementAnimationAt(const std::string& animationName, float animationAt) = 0;

    void Subscribe();
    void Unsubscribe();

private:
    std::string categoryName_;
};

}  // namespace braxel
