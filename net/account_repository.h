#pragma once

#include <cstdint>
#include <string>

#include "framework/observable_property.h"
#include "framework/singleton.h"

namespace braxel {

// The current login.
struct AccountEntity {
    ObservableProperty<std::int64_t> Token;    // part of every request; 0 if there is none
    ObservableProperty<bool> IsLoginOK;        // the server has accepted the token
    ObservableProperty<bool> IsLoginComplete;  // the repositories hold this player's data
    std::string AccountName;                   // of a registration; neither this nor the password is stored
    std::string PassWord;
};

class AccountRepository : public VuvuSingleton<AccountRepository> {
public:
    void Init(std::int64_t token);  // begins a new login
    AccountEntity& Get() { return m_AccountEntity; }

    void UpdateAccountPass(std::string account, std::string password);
    void UpdateLoginOK(std::int64_t token);
    void UpdateLoadingComplete();

private:
    AccountEntity m_AccountEntity;
};

}  // namespace braxel
