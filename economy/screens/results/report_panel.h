#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "ui/panels/question.h"

namespace braxel {

// Asks for confirmation before it reports a player.
class ReportPanel : public engine::Component {
public:
    void SetData(const std::string& name, std::int64_t uid, std::function<void()> onReport = {});

private:
    engine::Ref<Question> question_ = Bind("m_Back");
};

}  // namespace braxel
