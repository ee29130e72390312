#pragma once

#include "board/hud/base_idea_btn_ctrl.h"
#include "engine/render/image.h"

namespace braxel {

// Hints for puzzles, which come from the server. Their number is limited for all puzzles together, and can be
// refilled.
class PuzzleIdeaBtnCtrl : public BaseIdeaBtnCtrl {
public:
    PuzzleIdeaBtnCtrl();

    void Bind(IGame& game);  // call for each new puzzle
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
    bool isAsked_ = false;  // whether the player asked for the hint; automatic ones are free
    engine::Connections game_;
};

}  // namespace braxel
