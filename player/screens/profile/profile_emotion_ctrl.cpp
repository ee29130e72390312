#include "player/screens/profile/profile_emotion_ctrl.h"

#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "framework/config/look_ups.h"

namespace braxel {

REGISTER_COMPONENT(ProfileEmotionCtrl);

void ProfileEmotionCtrl::RefreshContent(const ProfilePtr& profile) {
    constexpr std::size_t kInLine = 5;
    constexpr float kOneLine = 217.5f, kTwoLines = 435;
    const auto& emotes = profile->Data.skindata().emotelist();
    const auto count = static_cast<std::size_t>(emotes.size());
    GetObject().SetActive(count > 0);
    GetRect().SetHeight(count > kInLine ? kTwoLines : kOneLine);
    for (std::size_t i = 0; i < m_EmotionGif.size(); ++i) {
        m_EmotionGif[i]->GetObject().SetActive(i < count);
        if (i >= count) continue;
        m_EmotionGif[i]->m_FileName = GetEmoteSkinInfo(emotes[static_cast<int>(i)]).path;
        m_EmotionGif[i]->WaitAtLast(0);
    }
}

}  // namespace braxel
