#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/event.h"
#include "net/login/setting_option.h"
#include "protocol/constant.pb.h"

namespace braxel {

struct LoginEntity {
    protodata::LoginChannel m_Channel;
    bool m_CurrentUse;       // the next start signs in with it
    std::string m_Nickname;  // the device id for DEVICE
    std::int64_t m_Token;
    std::string m_UserID;  // at the outside provider; empty for INSIDE and DEVICE
};

// What this device remembers of the accounts that signed in on it, and of their players' switches. Every
// change is stored at once. Pointers hold until the next change.
class LocalSaveService {
public:
    LocalSaveService();

    const LoginEntity* GetCurrentUseLogin() const;
    const LoginEntity* GetLogin(std::int64_t token) const;
    // Those that the player can switch between: with an outside account, the current one first.
    std::vector<LoginEntity> GetLogins() const;

    // Makes it the current one. Logins of the same account go, and there is only one without an outside
    // account.
    void SaveLogin(std::int64_t token, protodata::LoginChannel channel, std::string name, std::string userID);
    void SwitchCurrentUseLogin(std::int64_t token);
    void RemoveLogin(std::int64_t token);
    void DeleteCurrentUseLogin();
    // Another device took the account. Until the next sign-in it is known that there was one, lest the player
    // end up with this device's own profile unasked.
    void LoseCurrentUseLogin();
    bool HasLostAccount() const;
    engine::Event<> onUseLoginChange;

    // The game type whose rank the player shows as head icon; -1 without a choice.
    void SaveHeadIcon(int gameType);
    int LoadHeadIcon() const;

    // The id that the server gave this device; empty before the first login.
    void SaveDeviceID(const std::string& id);
    std::string LoadDeviceID() const;

    // GetSetting<MusicSetting>().IsOn()
    template <class T>
    T& GetSetting() {
        static T setting;
        return setting;
    }

private:
    void Store() const;

    std::vector<LoginEntity> m_Logins;
};

}  // namespace braxel
