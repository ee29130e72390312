#pragma once

#include "board/hud/base_idea_btn_ctrl.h"
#include "engine/render/image.h"

namespace braxel {

// Hints for puzzles, which the server knows. They are counted over all puzzles, and can be refilled.
class PuzzleIdeaBtnCtrl : public BaseIdeaBtnCtrl {
public:
    PuzzleIdeaBtnCtrl();

    void Bind(IGame& game);  // with each puzzle that comes into play
    void Press() override;

    void OnStart() override;

protected:
    void ShowIdeaTip() override;
    void UseIdea() override;

private:
    void OnFillPuzzleIdeaTimes();
    engine::Routine Fill();

    engine::Ref<engine::Image> disc_ = engine::Fields::Bind(".");
    engine::Color discColor_ = Value("discColor", engine::kWhite);
    engine::Color litColor_ = Value("litColor", engine::kWhite);
    bool isAsked_ = false;  // by the player: hints that come by themselves cost nothing
    engine::Connections game_;
};

}  // namespace braxel
