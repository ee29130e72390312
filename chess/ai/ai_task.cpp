#include "chess/ai/ai_task.h"

#include <utility>

namespace braxel {

void AITask::SetResult(std::string a, std::string b, std::string c) {
    m_Result1 = std::move(a);
    m_Result2 = std::move(b);
    m_Result3 = std::move(c);
    m_IsComplete = true;
    if (!std::exchange(m_IsAvailable, false)) return;
    if (m_Callback) m_Callback(*this);
}

}  // namespace braxel
