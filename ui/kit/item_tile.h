#pragma once

#include <memory>
#include <string>

#include "engine/render/image.h"
#include "engine/text/label.h"
#include "ui/kit/phases.h"

namespace braxel {

// An item of a collection. Its Button is on the same object.
class ItemTile : public engine::Component {
public:
    using Sprite = std::shared_ptr<const engine::Sprite>;
    enum class State { Owned, InUse, Ready, Locked };  // Ready: can be unlocked now

    void Show(Sprite picture, const std::string& name, State state);
    void SetState(State state);
    void ShowDot(bool show) { dot_->SetActive(show); }  // for news; Ready items have a dot anyway
    Phases& GetPhases() const { return *phases_; }

private:
    engine::Ref<engine::Image> back_ = Bind(".");
    engine::Ref<engine::Image> picture_ = Bind("Picture");
    engine::Ref<engine::Label> name_ = Bind("Name");
    engine::Ref<Phases> phases_ = Bind("Phases");
    engine::Ref<engine::Object> lock_ = Bind("Lock");
    engine::Ref<engine::Object> ready_ = Bind("Ready");
    engine::Ref<engine::Object> inUse_ = Bind("InUse");
    engine::Ref<engine::Object> dot_ = Bind("Dot");
    Sprite plainBack_ = Value("plainBack", Sprite());
    Sprite usedBack_ = Value("usedBack", Sprite());
};

}  // namespace braxel
