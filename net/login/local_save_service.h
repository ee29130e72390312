#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/event.h"
#include "net/login/setting_option.h"
#include "net/net_panels.h"
#include "protocol/constant.pb.h"

namespace braxel {

struct LoginEntity {
    protodata::LoginChannel m_Channel;
    bool m_CurrentUse;       // whether the next start signs in with it
    std::string m_Nickname;  // the device id for DEVICE
    std::int64_t m_Token;
    std::string m_UserID;  // with the external provider; empty for INSIDE and DEVICE
    // The id of its profile, once it is known.
    std::int64_t playerId = 0;
    std::string playerName;
};

// The accounts that have signed in on this device, and their players' settings. Every change is stored
// immediately. Pointers are valid until the next change.
class LocalSaveService {
public:
    LocalSaveService();

    const LoginEntity* GetCurrentUseLogin() const;
    std::int64_t CurrentToken() const;  // of the current login; 0 if there is none
    const LoginEntity* GetLogin(std::int64_t token) const;
    // Returns the logins with an external account, the current one first.
    std::vector<LoginEntity> GetLogins() const;
    // Returns the login without an account.
    const LoginEntity* GetDeviceLogin() const;

    // Makes this the current login. Removes other logins of the same account. There is only one login without
    // an external account.
    void SaveLogin(std::int64_t token, protodata::LoginChannel channel, std::string name, std::string userID);
    void SwitchCurrentUseLogin(std::int64_t token);
    void RemoveLogin(std::int64_t token);
    void DeleteCurrentUseLogin();
    // Call when the server doesn't accept the current login any more. Until the next sign-in, this device
    // remembers that there was an account, so that the player doesn't silently get the device's own profile
    // instead.
    void LoseCurrentUseLogin(SignOutCause cause);
    std::optional<SignOutCause> LostAccount() const;
    // Stores who is signed in. Removes other saved logins of the same profile, since each sign-in ends the
    // earlier ones.
    void KnowPlayer(std::int64_t id, const std::string& name);
    // Whether the next start will find the logins, which can't be stored on a full disk.
    bool AreKept() const { return areKept_; }
    engine::Event<> onUseLoginChange;

    // The game type whose league the player shows as avatar; -1 if none was chosen.
    void SaveHeadIcon(int gameType);
    int LoadHeadIcon() const;

    // The id that the server has given to this device; empty before the first login.
    void SaveDeviceID(const std::string& id);
    std::string LoadDeviceID() const;

    // For example GetSetting<MusicSetting>().IsOn().
    template <class T>
    T& GetSetting() {
        static T setting;
        return setting;
    }

private:
    void Store();

    std::vector<LoginEntity> m_Logins;
    bool areKept_ = true;
};

}  // namespace braxel
