#pragma once

#include "engine/scene/object.h"
#include "engine/ui/button.h"

namespace braxel {

// The heading of a section that a tap folds away and opens again.
class FoldHead : public engine::Component {
public:
    engine::Event<bool> onFold;  // by a tap; true: it is open now

    void SetOpen(bool open);
    bool IsOpen() const { return isOpen_; }

    void OnCreate() override;

private:
    engine::Ref<engine::Button> button_ = Bind(".");
    engine::Ref<engine::Object> arrow_ = Bind("Arrow");
    bool isOpen_ = Value("open", true);
};

}  // namespace braxel
