#pragma once

#include "engine/render/image.h"
#include "engine/scene/object.h"
#include "engine/text/label.h"
#include "protocol/constant.pb.h"

namespace braxel {

// The player's rating and league in a mode.
struct OwnLeague {
    static OwnLeague In(protodata::GameType mode);

    float rating;
    int league;  // from 7 up to 1
};

// Base of the views of a league: its badge, its ratings, and whether the player is above, in or below it.
class LeagueView : public engine::Component {
protected:
    void ShowLeague(protodata::GameType mode, int league);
    // The name belongs to a picture in Sprites/UISprite/Rank/Icon. The player's own league has none.
    void ShowStatus(bool isOwn, const std::string& icon);

    engine::Ref<engine::Object> m_ObjCurrentRoot = Bind("m_ObjCurrentRoot");
    engine::Ref<engine::Image> m_ImgStatusIcon = Bind("m_ImgStatusIcon");
    engine::Ref<engine::Image> m_ImgRankIcon = Bind("m_ImgRankIcon");
    engine::Ref<engine::Label> m_TxtRankName = Bind("m_TxtRankName");
    engine::Ref<engine::Label> m_TxtRankNum = Bind("m_TxtRankNum");
    engine::Ref<engine::Label> m_TxtCurRank = Bind("m_TxtCurRank");
};

}  // namespace braxel
