#pragma once

#include <memory>
#include <string>

#include "engine/render/image.h"
#include "engine/text/label.h"

namespace braxel {

std::string PlayerCaption(int level, int collectionPercent);  // "lvl 12 · collection 11%"

// Shows a player in a row, or at the top of a screen.
class PlayerInfo : public engine::Component {
public:
    using Sprite = std::shared_ptr<const engine::Sprite>;

    // The country is a code of two letters. An empty one shows no flag.
    void Show(Sprite head, const std::string& name, const std::string& country, const std::string& caption);
    void SetCaption(const std::string& caption) { caption_->SetText(caption); }

private:
    engine::Ref<engine::Image> head_ = Bind("Head");
    engine::Ref<engine::Image> flag_ = Bind("Flag");
    engine::Ref<engine::Label> name_ = Bind("Name");
    engine::Ref<engine::Label> caption_ = Bind("Caption");
};

}  // namespace braxel
