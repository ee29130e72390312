#include "chess/ai/ai_task.h"

#include <utility>

namespace braxel {

void AITask::SetResult(std::string a, std::string b, std::string c) {
    m_Result1 = std::move(a);
    m_Result2 = std::move(b);
    m_Result3 = std::move(c);
    m_IsComplete = true;
    // Answered tasks are kept, but not what their callbacks hold.
    const auto callback = std::exchange(m_Callback, {});
    if (std::exchange(m_IsAvailable, false) && callback) callback(*this);
}

}  // namespace braxel
