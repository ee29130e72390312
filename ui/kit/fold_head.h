#pragma once

#include "engine/scene/object.h"
#include "engine/ui/button.h"

namespace braxel {

// The heading of a section. A tap folds or unfolds the section.
class FoldHead : public engine::Component {
public:
    engine::Event<bool> onFold;  // raised by a tap; true if the section is now open

    void SetOpen(bool open);
    bool IsOpen() const { return isOpen_; }

    void OnCreate() override;

private:
    engine::Ref<engine::Button> button_ = Bind(".");
    engine::Ref<engine::Object> arrow_ = Bind("Arrow");
    bool isOpen_ = Value("open", true);
};

}  // namespace braxel
