#pragma once

#include "engine/render/image.h"
#include "engine/scene/object.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"
#include "net/login/local_save_service.h"
#include "ui/panels/pop_up_card.h"

namespace braxel {

// An account that is saved on this device, or the profile without one.
class SettingAccountRow : public engine::Component {
public:
    void Show(const LoginEntity& login);

    engine::Ref<engine::Button> select = Bind(".");
    engine::Ref<engine::Button> logOut = Bind("LogOut");

private:
    engine::Ref<engine::Object> current_ = Bind("Current");
    engine::Ref<engine::Label> loginName_ = Bind("LoginName");
    engine::Ref<engine::Image> channelIcon_ = Bind("ChannelIcon");
    engine::Ref<engine::Object> dot_ = Bind("Dot");
};

// The accounts that are saved on this device. The player can switch between them, remove one or add another.
class SettingAccountsPanel : public engine::Component {
public:
    void SelectLogin(std::int64_t token);
    void SelectLogout(std::int64_t token);

    void OnCreate() override;

private:
    engine::Ref<PopUpCard> card_ = Bind(".");
    engine::Ref<engine::Object> m_Content = Bind("m_Content");
    engine::Ref<SettingAccountRow> rowPrefab_ = Bind("Row");
    engine::Ref<engine::Button> addRow_ = Bind("AddRow");
};

}  // namespace braxel
