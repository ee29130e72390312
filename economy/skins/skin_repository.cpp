#include "economy/skins/skin_repository.h"

#include "economy/skins/skin_service.h"
#include "framework/braxel.h"
#include "net/network_mgr.h"
#include "net/signed_request.h"
#include "protocol/free_phases.h"

namespace braxel {

using namespace protodata;

void SkinRepository::Init(const S2C_87_get_skin_list& skins) {
    const auto isKnown = [this](const AccountSkinData& skin) {
        const AccountSkinData* known = m_SkinData.Find(skin.cid());
        return known && IsSameValue(*known, skin);
    };
    if (skins.skinlist_size() == m_SkinData.Count() && std::ranges::all_of(skins.skinlist(), isKnown)) return;
    m_SkinData.Clear();
    for (const AccountSkinData& skin : skins.skinlist()) m_SkinData.Set(skin.cid(), skin);
    OnSkinStatusChanged.Raise();
}

void SkinRepository::Refresh(std::function<void()> onEnd) {
    NetworkMgr::Instance().Send(SignedRequest<C2S_86_get_skin_list>(),
                                [this, onEnd = std::move(onEnd)](const S2C_87_get_skin_list& skins) {
                                    Init(skins);
                                    if (onEnd) onEnd();
                                });
}

void SkinRepository::SetSkinPhaseUnlocked(int skinId, int unlockedPhase, std::function<void()> onRefused) {
    AccountSkinData skin = m_SkinData[skinId];
    if (std::ranges::count(skin.unlockstatuslist(), unlockedPhase) > 0) return;
    skin.set_cid(skinId);
    skin.add_unlockstatuslist(unlockedPhase);
    const int shards = IsFreePhase(skinId, unlockedPhase)
                           ? Braxel::SkinService().GetSkinLevelNeedFragment(skinId, unlockedPhase)
                           : 0;
    skin.set_chips(skin.chips() + shards);
    m_SkinData.Set(skinId, skin);

    auto request = SignedRequest<C2S_380_set_skin_unlock_status>();
    request.set_cid(skinId);
    request.set_unlockstatus(unlockedPhase);
    NetworkMgr::Instance().Send(request, {}, [=, this, onRefused = std::move(onRefused)](Error) {
        AccountSkinData refused = m_SkinData[skinId];
        auto& phases = *refused.mutable_unlockstatuslist();
        phases.erase(std::remove(phases.begin(), phases.end(), unlockedPhase), phases.end());
        refused.set_chips(refused.chips() - shards);
        m_SkinData.Set(skinId, refused);
        OnSkinStatusChanged.Raise();
        if (onRefused) onRefused();
    });
    OnSkinStatusChanged.Raise();
}

}  // namespace braxel
