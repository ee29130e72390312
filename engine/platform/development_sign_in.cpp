#include "engine/platform/development_sign_in.h"

#include <openssl/evp.h>
#include <openssl/hmac.h>

#include <chrono>

#include "engine/core/clock.h"
#include "engine/data/cipher.h"
#include "engine/data/json.h"
#include "engine/platform/choice_card.h"

namespace engine {

DevelopmentSignIn::DevelopmentSignIn(const std::filesystem::path& accounts) {
    const Json file = ReadJson(accounts);
    key_ = file.at("key").get<std::string>();
    for (const Json& account : file.at("accounts")) {
        accounts_.push_back({account.at("provider") == "apple" ? Provider::Apple : Provider::Google,
                             account.at("id"), account.value("name", ""), account.value("email", "")});
    }
}

void DevelopmentSignIn::Ask(Provider provider, bool interactive, Done done) {
    if (!interactive) {
        const auto known = signedIn_.find(provider);
        done(known == signedIn_.end() ? Result{} : SignedIn(known->second));
        return;
    }
    std::vector<Account> offered;
    std::vector<std::string> names;
    for (const Account& account : accounts_) {
        if (account.provider != provider) continue;
        offered.push_back(account);
        names.push_back(account.name.empty() ? account.id : account.name);
    }
    ShowChoiceCard("Choose a made-up account", names,
                   [this, offered, done](std::optional<std::size_t> chosen) {
                       done(chosen ? SignedIn(offered.at(*chosen)) : Result{});
                   });
}

SignIn::Result DevelopmentSignIn::SignedIn(const Account& account) {
    signedIn_.insert_or_assign(account.provider, account);
    const auto now =
        std::chrono::duration_cast<std::chrono::seconds>(Clock::Get().Now().time_since_epoch()).count();
    const std::string claim = Json{
        {"provider", account.provider == Provider::Apple ? "apple" : "google"},
        {"id", account.id},
        {"name", account.name},
        {"email", account.email},
        {"issued", now}}.dump();
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned length = 0;
    HMAC(EVP_sha256(), key_.data(), static_cast<int>(key_.size()),
         reinterpret_cast<const unsigned char*>(claim.data()), claim.size(), digest, &length);
    const std::string signature(reinterpret_cast<const char*>(digest), length);
    return {Outcome::Success, ToBase64(claim) + "." + ToBase64(signature),
            account.id,       account.name,
            account.email,    ""};
}

}  // namespace engine
