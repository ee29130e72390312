#pragma once

#include "engine/render/image.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"

namespace braxel {

// One of the academy's two packages, and how many stars still keep it closed.
class AcademyPackageCard : public engine::Component {
public:
    void RefreshContent();

    void OnStart() override;

private:
    void OnClickOpen();

    bool isSub_ = Value("isSub", false);
    engine::Ref<engine::Image> package_ = Bind("package");
    engine::Refs<engine::Object> stars_ = BindAll("stars");
    engine::Ref<engine::Button> BtnOpen = Bind("BtnOpen");
    engine::Ref<engine::Label> progress_ = Bind("progress");
    engine::Ref<engine::Object> light_ = Bind("light");
};

}  // namespace braxel
