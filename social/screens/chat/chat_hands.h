#pragma once

#include <string>

#include "engine/scene/object.h"
#include "engine/text/label.h"
#include "social/screens/chat/ani_finger.h"

namespace braxel {

// A finished game of rock, paper, scissors. The animation of both hands plays once, and then a crown marks
// the winner.
class ChatHands : public engine::Component {
public:
    struct Side {
        std::string name;
        AniFinger::Hand hand;
    };
    void Show(const Side& left, const Side& right);

    void OnUpdate() override { ShowResult(); }

private:
    void ShowResult();

    engine::Ref<engine::Label> m_LeftPlayerNameText = Bind("m_LeftPlayerNameText");
    engine::Ref<engine::Label> m_RightPlayerNameText = Bind("m_RightPlayerNameText");
    engine::Ref<AniFinger> m_LeftFinger = Bind("m_LeftFinger");
    engine::Ref<AniFinger> m_RightFinger = Bind("m_RightFinger");
    engine::Ref<engine::Object> m_LeftWinIcon = Bind("m_LeftWinIcon");
    engine::Ref<engine::Object> m_RightWinIcon = Bind("m_RightWinIcon");
    engine::Ref<engine::Object> m_DrawIcon = Bind("m_DrawIcon");
    int result_ = 0;  // 1 when the left hand wins, -1 when the right one does
};

}  // namespace braxel
