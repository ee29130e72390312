#include "net/account_repository.h"

#include "framework/thread_manager.h"

namespace braxel {

void AccountRepository::Init(std::int64_t token) {
    ThreadManager::isLoginComplete = false;
    m_AccountEntity.IsLoginComplete.SetValue(false);
    m_AccountEntity.IsLoginOK.SetValue(false);
    m_AccountEntity.Token.SetValue(token);
    UpdateAccountPass({}, {});
}

void AccountRepository::UpdateAccountPass(std::string account, std::string password) {
    m_AccountEntity.AccountName = std::move(account);
    m_AccountEntity.PassWord = std::move(password);
}

void AccountRepository::UpdateLoginOK(std::int64_t token) {
    m_AccountEntity.Token.SetValue(token);
    m_AccountEntity.IsLoginOK.SetValue(true);
}

void AccountRepository::UpdateLoadingComplete() {
    ThreadManager::isLoginComplete = true;
    m_AccountEntity.IsLoginComplete.SetValue(true);
}

}  // namespace braxel
