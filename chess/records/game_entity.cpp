#include "chess/records/game_entity.h"

#include <set>

#include "chess/rules/board_logic.h"
#include "chess/rules/piece.h"
#include "engine/core/log.h"
#include "framework/config/confige_mgr.h"
#include "framework/config/look_ups.h"
#include "framework/time_mgr.h"
#include "protocol/outcomes.h"

namespace braxel {

using namespace protodata;

namespace {

std::string ResultText(OutcomeType outcome, Winner side) {
    if (outcome == NORMAL) return "Unknow";
    const Winner winner = WinnerOf(outcome);
    if (winner == Winner::None) return "DRAW";
    return winner == side ? "WIN" : "LOST";
}

int Percent(float share) {
    return static_cast<int>(share * 100);
}

}  // namespace

GameEntity::GameEntity(const GameInfoData& data, std::int64_t ownerUID) : OwnerUID(ownerUID) {
    Assign(data);
}

void GameEntity::Assign(const GameInfoData& data) {
    GameID.SetValue(data.uid());
    OpponentName.SetValue(data.opponentname());
    WaitOutTime.SetValue(data.waitouttime());
    PGN.SetValue(data.pgn());
    WhiteUserUid.SetValue(data.whiteuseruid());
    BlackUserUid.SetValue(data.blackuseruid());
    WhiteUserName.SetValue(data.whiteusername());
    BlackUserName.SetValue(data.blackusername());
    WhiteDraw.SetValue(data.whitedraw());
    BlackDraw.SetValue(data.blackdraw());
    WhiteLevel.SetValue(data.whitelevel());
    BlackLevel.SetValue(data.blacklevel());
    WhiteRank.SetValue(data.whiterank());
    BlackRank.SetValue(data.blackrank());
    Outcome.SetValue(data.outcome());
    WaitTimeModule.SetValue(data.waittimemodule());
    WhiteTimeRemaining.SetValue(data.whitetimeremaining());
    BlackTimeRemaining.SetValue(data.blacktimeremaining());
    IsReward.SetValue(data.isreward());
    LastNudgeTime.SetValue(data.lastnudgetime());
    WhiteHeadIcon.SetValue(data.whiteheadicon());
    BlackHeadIcon.SetValue(data.blackheadicon());
    WhiteHand.SetValue(data.whitehand());
    BlackHand.SetValue(data.blackhand());
    WhiteSkinData.SetValue(data.whiteskindata());
    BlackSkinData.SetValue(data.blackskindata());
    GameType.SetValue(data.gametype());
    ChangeWaitTimeNotify.SetValue(data.changewaittimenotify());
    Collected.SetValue(data.collected());
    Pinned.SetValue(data.pinned());
    OutcomeTime.SetValue(data.outcometime());
    TargetOnline.SetValue(data.targetonline());
    SettlemenmtLog.SetValue(data.settlementlog());
    InvitateUid.SetValue(data.invitateuid());
    WhiteUsedAIIdea.SetValue(data.whiteusedaiidea());
    BlackUsedAIIdea.SetValue(data.blackusedaiidea());
    TimeConfigCid.SetValue(data.timeconfigcid());
    WhiteTotalCollection.SetValue(data.whitetotalcollection());
    BlackTotalCollection.SetValue(data.blacktotalcollection());
    MuteWhite.SetValue(data.mutewhite());
    MuteBlack.SetValue(data.muteblack());
    BossId.SetValue(data.bossid());
    WhiteCountry.SetValue(data.whitecountry());
    BlackCountry.SetValue(data.blackcountry());
    WhiteRepentance.SetValue(data.whiterepentance());
    BlackRepentance.SetValue(data.blackrepentance());
    IdeaButtonStatus.SetValue(data.ideabuttonstatus());
    AddFriend.SetValue(data.addfriend());
    GameTitle.SetValue(data.gametitle());
    if (LeaveEmoteList.Count() > 0) LeaveEmoteList.Clear();
    if (data.leaveemotelist_size() > 0) {
        LeaveEmoteList.AddRange({data.leaveemotelist().begin(), data.leaveemotelist().end()});
    }
    LeaveEmoteIndex.SetValue(data.leaveemoteindex());
}

void GameEntity::NewUpdate(const GameInfoData& data) {
    // A different time control means that the game was restarted.
    if (TimeConfigCid != data.timeconfigcid()) Premove.SetValue({});
    Assign(data);
    Dirty.SetValue(false);
}

void GameEntity::KeepLocal(const GameEntity& before) {
    Premove.SetValue(before.Premove);
    PremoveAfter = before.PremoveAfter;
    OpponentSendEmote.SetValue(before.OpponentSendEmote);
    PieceSkinMode.SetValue(before.PieceSkinMode);
}

void GameEntity::ChangePieceSkinMode() {
    using enum PieceSkinShowMode;
    switch (PieceSkinMode) {
        case All:
            return PieceSkinMode.SetValue(None);
        case None:
            return PieceSkinMode.SetValue(Self);
        case Self:
            return PieceSkinMode.SetValue(Opponent);
        case Opponent:
            return PieceSkinMode.SetValue(All);
    }
}

void GameEntity::AskForTimeControl(std::int64_t player, int timeConfig) {
    protodata::ChangeWaitTimeNotify change;
    change.set_useruid(player);
    change.set_timeconfigcid(timeConfig);
    ChangeWaitTimeNotify.SetValue(change);
}

int GameEntity::SelfColor() const {
    return IsWhite() ? Piece::White : Piece::Black;
}
int GameEntity::OpponentColor() const {
    return Piece::OtherColour(SelfColor());
}
std::int64_t GameEntity::OpponentUserUid() const {
    return OfSelf(BlackUserUid, WhiteUserUid);
}
std::string GameEntity::SelfUserName() const {
    return OfSelf(WhiteUserName, BlackUserName);
}
std::string GameEntity::OpponentUserName() const {
    return OfSelf(BlackUserName, WhiteUserName);
}
std::string GameEntity::SelfCountry() const {
    return OfSelf(WhiteCountry, BlackCountry);
}
std::string GameEntity::OpponentCountry() const {
    return OfSelf(BlackCountry, WhiteCountry);
}
int GameEntity::SelfLevel() const {
    return OfSelf(WhiteLevel, BlackLevel);
}
int GameEntity::OpponentLevel() const {
    return OfSelf(BlackLevel, WhiteLevel);
}
float GameEntity::SelfRank() const {
    return OfSelf(WhiteRank, BlackRank);
}
float GameEntity::OpponentRank() const {
    return OfSelf(BlackRank, WhiteRank);
}
int GameEntity::SelfRankLevel() const {
    return GetRankLevel(SelfRank());
}
int GameEntity::OpponentRankLevel() const {
    return GetRankLevel(OpponentRank());
}
int GameEntity::OpponentHeadIcon() const {
    return OfSelf(BlackHeadIcon, WhiteHeadIcon);
}
SkinData GameEntity::OpponentSkinData() const {
    return OfSelf(BlackSkinData, WhiteSkinData);
}
int GameEntity::SelfTotalCollection() const {
    return Percent(OfSelf(WhiteTotalCollection, BlackTotalCollection));
}
int GameEntity::OpponentTotalCollection() const {
    return Percent(OfSelf(BlackTotalCollection, WhiteTotalCollection));
}

ObservableProperty<HandType>& GameEntity::SelfRPS() {
    return OfSelf(WhiteHand, BlackHand);
}
ObservableProperty<HandType>& GameEntity::OpponentRPS() {
    return OfSelf(BlackHand, WhiteHand);
}
ObservableProperty<int>& GameEntity::SelfUsedAIIdea() {
    return OfSelf(WhiteUsedAIIdea, BlackUsedAIIdea);
}
ObservableProperty<bool>& GameEntity::SelfMute() {
    return OfSelf(MuteWhite, MuteBlack);
}
ObservableProperty<bool>& GameEntity::OpponentMute() {
    return OfSelf(MuteBlack, MuteWhite);
}
ObservableProperty<bool>& GameEntity::SelfDraw() {
    return OfSelf(WhiteDraw, BlackDraw);
}
ObservableProperty<bool>& GameEntity::OpponentDraw() {
    return OfSelf(BlackDraw, WhiteDraw);
}
ObservableProperty<bool>& GameEntity::SelfRepentance() {
    return OfSelf(WhiteRepentance, BlackRepentance);
}
ObservableProperty<bool>& GameEntity::OpponentRepentance() {
    return OfSelf(BlackRepentance, WhiteRepentance);
}

int GameEntity::MoveCount() const {
    if (count_.movetext != PGN.Value()) {
        BoardLogic board;
        board.LoadPositionFromPGN(PGN.Value());
        count_ = {PGN, static_cast<int>(board.GameMoveHistory().size())};
    }
    return count_.moves;
}
int GameEntity::SelfMoveCount() const {
    return (MoveCount() + (IsWhite() ? 1 : 0)) / 2;
}
bool GameEntity::IsSelfTurn() const {
    return (MoveCount() % 2 == 0) == IsWhite();
}

int GameEntity::ModuleTotalTime() const {
    static std::set<int> reported;
    if (WaitTimeModule == FRIEND_TIME || WaitTimeModule == BOSS_TIME || WaitTimeModule == LIVE_TIME) {
        const auto* clock = ConfigeMgr::Instance().m_LiveTimeChanceConfig.Find(TimeConfigCid);
        if (clock) return clock->time;
        if (reported.insert(TimeConfigCid).second) {
            engine::log::Error("game {}: there is no time control {}", GameID.Value(), TimeConfigCid.Value());
        }
    }
    return 1;
}
int GameEntity::SecondsToWaitOut() const {
    return TimeMgr::Instance().GetOffestSeconds(WaitOutTime);
}
int GameEntity::SelfRemainTime() const {
    if (WaitOutTime == 0) return ModuleTotalTime();
    if (IsSelfTurn()) return SecondsToWaitOut();
    return static_cast<int>(OfSelf(WhiteTimeRemaining, BlackTimeRemaining).Value());
}
int GameEntity::OpponentRemainTime() const {
    if (WaitOutTime == 0) return ModuleTotalTime();
    if (!IsSelfTurn()) return SecondsToWaitOut();
    return static_cast<int>(OfSelf(BlackTimeRemaining, WhiteTimeRemaining).Value());
}
void GameEntity::SetSelfRemainTime(int seconds) {
    OfSelf(WhiteTimeRemaining, BlackTimeRemaining).SetValue(seconds);
}
void GameEntity::SetOpponentRemainTime(int seconds) {
    OfSelf(BlackTimeRemaining, WhiteTimeRemaining).SetValue(seconds);
}

std::string GameEntity::SelfGameResult() const {
    return IsWhite() ? WhiteUserResult() : BlackUserResult();
}
std::string GameEntity::WhiteUserResult() const {
    return ResultText(Outcome, Winner::White);
}
std::string GameEntity::BlackUserResult() const {
    return ResultText(Outcome, Winner::Black);
}
std::string GameEntity::GameResultText() const {
    return ResultText(Outcome, WinnerOf(Outcome));
}
std::string GameEntity::WinnerPlayerName() const {
    switch (WinnerOf(Outcome)) {
        case Winner::White:
            return WhiteUserName;
        case Winner::Black:
            return BlackUserName;
        default:
            return SelfUserName();
    }
}
std::string GameEntity::WinnerPlayerFlag() const {
    switch (WinnerOf(Outcome)) {
        case Winner::White:
            return WhiteCountry;
        case Winner::Black:
            return BlackCountry;
        default:
            return SelfCountry();
    }
}

}  // namespace braxel
