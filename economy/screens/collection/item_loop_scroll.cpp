#include "economy/screens/collection/item_loop_scroll.h"

#include "framework/config/look_ups.h"

namespace braxel {

void ItemLoopScroll::Init() {
    trsPiece = trs->Find<StuffPageSkinCell>("trsPiece");
    trsHand = trs->Find<StuffPageSkinCell>("trsHand");
    trsEmote = trs->Find<StuffPageEmoteCell>("trsEmote");
}

void ItemLoopScroll::ChangeIndexID(int newIndex) {
    index = newIndex;
    trs->SetName(std::to_string(index));
    const bool isItem = index >= 0 && std::cmp_less(index, listID.size());
    trs->SetActive(isItem);
    if (!isItem) return;
    id = listID[static_cast<std::size_t>(index)];
    RefreshImgs();
}

void ItemLoopScroll::RefreshImgs() {
    const auto show = [this](auto& part, ChipType kind) {
        const bool fits = GetChipType(id) == kind;
        part->GetObject().SetActive(fits);
        if (fits) part->UpdateContent(id);
    };
    show(trsPiece, ChipType::Piece);
    show(trsHand, ChipType::Hand);
    show(trsEmote, ChipType::Emote);
}

}  // namespace braxel
