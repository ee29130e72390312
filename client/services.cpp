#include "client/services.h"

#include "engine/data/files.h"
#include "engine/platform/development_sign_in.h"
#include "engine/platform/platform.h"
#include "framework/config/deployment.h"

namespace braxel {

void SetServices() {
    const Deployment& deployment = Deployment::Get();
    const engine::Folders& folders = engine::Folders::Get();
    engine::Platform& platform = engine::Platform::Get();

    platform.push = std::make_unique<engine::ConfiguredPush>(deployment.Setting("pushPlayerId"));
    if (const auto& accounts = deployment.Setting("madeUpAccounts"); !accounts.empty()) {
        platform.signIn = std::make_unique<engine::DevelopmentSignIn>(folders.data / accounts);
    }
    if (const auto& file = deployment.Setting("usageFile"); !file.empty()) {
        platform.analytics->WriteTo(folders.persistentData / file);
    }
}

}  // namespace braxel
