#include "net/login/account_repository.h"

#include "framework/braxel.h"
#include "framework/thread_manager.h"
#include "net/login/local_save_service.h"

namespace braxel {

void AccountRepository::Init() {
    const LoginEntity* login = Braxel::LocalSaveService().GetCurrentUseLogin();
    ThreadManager::isLoginComplete = false;
    m_AccountEntity.IsLoginComplete.SetValue(false);
    m_AccountEntity.IsLoginOK.SetValue(false);
    m_AccountEntity.Token.SetValue(login ? login->m_Token : 0);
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
