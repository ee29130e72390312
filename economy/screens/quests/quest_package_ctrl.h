#pragma once

#include "economy/quests/quest_repository.h"
#include "engine/render/image.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"
#include "ui/kit/waiting_button.h"

namespace braxel {

// A package with the stars that open it.
class QuestPackageCtrl : public engine::Component {
public:
    void SetData(const QuestRepository::StarPackage& package, bool isSub);
    engine::Button& OpenButton() const { return *BtnOpen; }

    void OnCreate() override;

private:
    void OnClickOpen();

    engine::Refs<engine::Image> m_StarIconList = BindAll("Stars");
    engine::Ref<engine::Image> packageImage = Bind("packageImage");
    engine::Ref<engine::Object> glow_ = Bind("Glow");
    engine::Ref<engine::Button> BtnOpen = Bind("BtnOpen");
    engine::Ref<WaitingButton> waiting_ = Bind("BtnOpen");
    engine::Ref<engine::Object> progress_ = Bind("Progress");
    engine::Ref<engine::Label> TxtProgress = Bind("TxtProgress");
    bool m_IsSubPkg = false;
};

}  // namespace braxel
