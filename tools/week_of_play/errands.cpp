#include "tools/week_of_play/errands.h"

using protodata::GameType;

namespace {

// In the game's seconds.
constexpr double kGame = 60, kVisit = 25;

void Play(Robot& robot, const std::function<void()>& begin) {
    const double end = robot.driver.clock.GameTime() + kGame;
    robot.PlayUntil([&] { return robot.driver.clock.GameTime() > end; }, begin);
}

Errand Game(const char* name, GameType mode) {
    return {name, [mode](Person&, Robot& robot) { Play(robot, [&] { robot.GoToGame(mode); }); }};
}

// Opens a tab of the lobby, and taps there what has these names in its path.
Errand Visit(const char* name, const char* tab, std::vector<std::string> wishes) {
    return {name, [tab, wishes = std::move(wishes)](Person& person, Robot& robot) {
                robot.TapIfSeen(std::string("/Canvas/PanelLayer/LobbyPanel/BottomBar/") + tab);
                robot.driver.StepSeconds(1);
                person.LookAround(kVisit, wishes);
            }};
}

}  // namespace

const std::vector<Errand>& Errands() {
    static const std::vector<Errand> errands{
        Game("a blitz game", protodata::FAST),
        Visit("the market", "m_MarketBtn", {"BuyBtn", "m_CollectBtn", "m_GetBtn", "RefreshBtn"}),
        {"a lesson", [](Person&, Robot& robot) { Play(robot, [&] { robot.GoToLesson(); }); }},
        Visit("the squads", "m_SquadBtn",
              {"JoinBtn", "m_ConfirmBtn", "btn_create", "m_TradeBtn", "m_RequestBtn", "m_InputField",
               "m_EmoteBtn", "m_PieceBtn", "btn_get", "m_JoinFingerBtn", "btnInvite"}),
        Game("a puzzle", protodata::BOSS),
        Visit(
            "the quests", "m_PlayBtn",
            {"BtnQuest", "m_ItemDone/Button", "BtnOpen", "m_CollectBtn", "m_ItemNew/Button", "m_RewardBtn"}),
        Visit("the collection", "m_StuffBtn", {"Cell", "m_UnlockBtn", "m_UseBtn"}),
        Visit(
            "games with friends", "m_PlayBtn",
            {"FriendsBtn", "m_BtnPlay", "m_AddFriendBtn", "m_GameListParent", "m_RematchBtn", "m_NudgeBtn"}),
        Game("a rapid game", protodata::SLOW),
        Visit("the profile", "m_PlayBtn",
              {"TopFloatingBar", "TrainPanel", "m_ClaimBtn", "RankPanel", "ProfilePanel"}),
    };
    return errands;
}
