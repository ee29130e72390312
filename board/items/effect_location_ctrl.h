#pragma once

#include "board/items/square_mark.h"

namespace braxel {

// Marks the square where a dragged piece would land, a king in check, or the squares of a premove.
class EffectLocationCtrl : public SquareMark {
public:
    enum class EffectType { SelectFrame, Check, Premove };
    friend void FromText(std::string_view text, EffectType& type);

    void OnActive(IGame& game) override;

protected:
    void RefreshSprite() override;

private:
    EffectType m_Type = Value("type", EffectType::SelectFrame);
};

}  // namespace braxel
