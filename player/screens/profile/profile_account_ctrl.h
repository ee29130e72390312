#pragma once

#include "engine/render/image.h"
#include "engine/scene/object.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"
#include "player/player_entity.h"
#include "ui/kit/avatar.h"

namespace braxel {

// The top of the player's own profile: level, name, id, country, the linked account, and a button for the
// level-up train. It updates with every change.
class ProfileAccountCtrl : public engine::Component {
public:
    engine::Event<> onLeave;  // raised when a tap leaves the profile

    void OnCreate() override;

private:
    void ShowLevel();
    void ShowCountry();
    void ShowSync();
    void ShowTrainDot();

    void OnCopyID();
    void OnSync();
    // These two need a linked account.
    void OnEditName();
    void OnEditCountry();
    void OpenTrain();

    engine::Ref<Avatar> avatar_ = Bind("levelInfoRT");
    engine::Ref<engine::Button> levelInfoRT = Bind("levelInfoRT");
    engine::Ref<engine::Label> m_TxtNextLevel = Bind("m_TxtNextLevel");
    engine::Ref<engine::Label> m_PlayerName = Bind("m_PlayerName");
    engine::Ref<engine::Button> nameArea_ = Bind("NameArea");
    engine::Ref<engine::Button> m_EditPlayerNameBtn = Bind("m_EditPlayerNameBtn");
    engine::Ref<engine::Button> m_PlayerIDParent = Bind("m_PlayerIDParent");
    engine::Ref<engine::Label> m_PlayerID = Bind("m_PlayerID");
    engine::Ref<engine::Image> copyBtn_ = Bind("CopyBtn");
    engine::Ref<engine::Image> copyedIcon_ = Bind("CopyedIcon");
    engine::Ref<engine::Button> m_Country = Bind("m_Country");
    engine::Ref<engine::Label> m_CountryName = Bind("m_CountryName");
    engine::Ref<engine::Image> m_CountryFlag = Bind("m_CountryFlag");
    engine::Ref<engine::Button> m_Sync = Bind("m_Sync");
    engine::Ref<engine::Image> m_SyncIcon = Bind("m_SyncIcon");
    engine::Ref<engine::Label> m_SyncAccount = Bind("m_SyncAccount");
    engine::Ref<engine::Label> m_SyncText = Bind("m_SyncText");
    engine::Ref<engine::Object> m_SyncArrowImage = Bind("m_SyncArrowImage");
    engine::Ref<engine::Button> m_TrainBtn = Bind("m_TrainBtn");
    engine::Ref<engine::Object> dotTrain_ = Bind("DotTrain");
    engine::Color unsyncedColor_ = Value("unsyncedColor", engine::kWhite);
    PlayerPtr player_;
};

}  // namespace braxel
