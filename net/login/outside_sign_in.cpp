// Signing in with external providers, and linking their accounts to the current one.
#include "engine/platform/platform.h"
#include "framework/braxel.h"
#include "net/login/local_save_service.h"
#include "net/login/login_service.h"
#include "net/network_mgr.h"
#include "protocol/account.pb.h"

namespace braxel {

using engine::SignIn;
using namespace protodata;

namespace {

// Logins through the identity service are saved like all other logins with Apple.
LoginChannel SavedChannel(const OutsideAccount& account) {
    return account.channel == GOOGLE ? GOOGLE : APPLE;
}

// Returns the handler for a refusal to link the account. If it belongs to another profile (`isTaken`), the
// player can switch to that.
template <class Reply>
auto ExplainRefusal(const OutsideAccount& account, Error isTaken) {
    return [account, isTaken](Error error, const Reply& reply) {
        if (error == isTaken) return NetPanels::Get().openExistingProfile(account, reply.data());
        NetPanels::Get().showError(error);
    };
}

}  // namespace

bool LoginService::HasOutsideAccounts() {
    return engine::Platform::Get().signIn->IsSupported(SignIn::Provider::Google);
}

void LoginService::StartGoogleLogin() {
    Authenticate(SignIn::Provider::Google, &LoginService::LoginWith);
}

void LoginService::StartAppleLogin() {
    Authenticate(SignIn::Provider::Apple, &LoginService::LoginWith);
}

void LoginService::StartSyncWithGoogle() {
    Authenticate(SignIn::Provider::Google, &LoginService::SyncWith);
}

void LoginService::StartSyncWithApple() {
    Authenticate(SignIn::Provider::Apple, &LoginService::SyncWith);
}

void LoginService::Authenticate(SignIn::Provider provider, Use use) {
    const auto finish = [this, provider, use](const SignIn::Result& result) {
        if (result.outcome != SignIn::Outcome::Success) return;
        const LoginChannel channel = provider == SignIn::Provider::Google ? GOOGLE : FIREBASEAPPLE;
        (this->*use)({channel, result.token, result.name.empty() ? result.email : result.name, result.userId,
                      result.email});
    };
    engine::Platform::Get().signIn->Ask(provider, true, [provider, finish](const SignIn::Result& result) {
        SignIn& signIn = *engine::Platform::Get().signIn;
        if (provider == SignIn::Provider::Google) {
            finish(result);
            signIn.SignOut(provider);  // allows the player to choose another account next time
        } else if (result.outcome == SignIn::Outcome::Success && !result.userId.empty()) {
            signIn.RefreshToken(provider, finish);
        }
    });
}

void LoginService::LoginWith(const OutsideAccount& account) {
    C2S_2_login_data request;
    request.set_channel(account.channel);
    request.set_token(account.token);
    std::string name = account.name;
    std::erase(name, ' ');
    request.set_channelusername(name);
    request.set_email(account.email);
    Send(request, [this, account](const S2C_3_login_data& reply) {
        Braxel::LocalSaveService().SaveLogin(reply.token(), SavedChannel(account), account.name,
                                             account.userId);
        Relogin();
    });
}

void LoginService::SyncWith(const OutsideAccount& account) {
    const LoginEntity* login = Braxel::LocalSaveService().GetCurrentUseLogin();
    if (!login) return;
    const std::int64_t token = login->m_Token;
    const auto linked = [this, account, token] {
        Braxel::LocalSaveService().SaveLogin(token, SavedChannel(account), account.name, account.userId);
        Relogin();
    };
    if (account.channel == GOOGLE) {
        C2S_152_bind_google_account request;
        request.set_token(token);
        request.set_googletoken(account.token);
        request.set_email(account.email);
        NetworkMgr::Instance().Send(
            request, linked,
            ExplainRefusal<S2C_153_bind_google_account>(account, CODE_133_GOOGLE_ACCOUNT_IS_BINDED));
    } else {
        C2S_176_bind_firebase_apple_account request;
        request.set_token(token);
        request.set_identitytoken(account.token);
        request.set_email(account.email);
        NetworkMgr::Instance().Send(
            request, linked,
            ExplainRefusal<S2C_177_bind_firebase_apple_account>(account, CODE_132_APPLE_ACCOUNT_IS_BINDED));
    }
}

}  // namespace braxel
