#pragma once

#include <functional>

#include "economy/quests/quest_repository.h"
#include "engine/render/image.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"
#include "ui/kit/waiting_button.h"

namespace braxel {

// A package of the quests or of the academy, with the stars that open it.
class QuestPackageCtrl : public engine::Component {
public:
    void SetData(const QuestRepository::StarPackage& package);
    engine::Button& OpenButton() const { return *BtnOpen; }

    // Sends the request. The button waits until SetData or `onRefused` is called.
    std::function<void(std::function<void()> onRefused)> onOpen;

    void OnCreate() override;

private:
    void OnClickOpen();

    bool isSub_ = Value("isSub", false);                     // the second package, which tutorials ignore
    float fullTurn_ = Value("fullTurn", 0.f);                // the tilt of a full package in degrees
    engine::Refs<engine::Object> stars_ = BindAll("Stars");  // each contains a "Full"
    engine::Ref<engine::Image> packageImage = Bind("packageImage");
    engine::Ref<engine::Object> glow_ = Bind("Glow");
    engine::Ref<engine::Button> BtnOpen = Bind("BtnOpen");
    engine::Ref<WaitingButton> waiting_ = Bind("BtnOpen");
    engine::Ref<engine::Object> progress_ = Bind("Progress");
    engine::Ref<engine::Label> TxtProgress = Bind("Progress/Label");
};

}  // namespace braxel
