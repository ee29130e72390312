#pragma once

#include <string>

#include "engine/text/label.h"
#include "engine/ui/button.h"

namespace braxel {

// A plain result screen. A tap anywhere returns to the lobby.
// No screen uses it yet.
class GameOverPanel : public engine::Component {
public:
    void SetResult(const std::string& result) { m_ResultText->SetText(result); }

    void OnStart() override;

private:
    void OnGoBackBtn();

    engine::Ref<engine::Button> area_ = Bind(".");
    engine::Ref<engine::Label> m_ResultText = Bind("m_ResultText");
    engine::Ref<engine::Button> m_GoBackBtn = Bind("m_GoBackBtn");
};

}  // namespace braxel
