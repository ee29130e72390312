#pragma once

#include <functional>
#include <string>

#include "engine/scene/object.h"

namespace braxel {

// The placeholder of a list that is loading, empty, or failed to load.
class ListState : public engine::Component {
public:
    void ShowLoading() { Show(loading_); }
    // Without an action it has no button.
    void ShowEmpty(const std::string& text, const std::string& action = {},
                   std::function<void()> onAction = {});
    void ShowFailure(const std::string& text, std::function<void()> onRetry);
    void Hide() { Show({}); }

private:
    void Show(engine::Ref<engine::Object> shown);

    engine::Ref<engine::Object> loading_ = Bind("Loading");
    engine::Ref<engine::Object> empty_ = Bind("Empty");
    engine::Ref<engine::Object> failed_ = Bind("Failed");
};

}  // namespace braxel
