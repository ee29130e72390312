#include "chess/game/chess_game_service.h"
#include "economy/screens/collection/collection_skin_panel.h"
#include "economy/screens/collection/game_saves_add_emotes_panel.h"
#include "economy/screens/collection/game_saves_panels.h"
#include "economy/screens/collection/stuff_page_game_saves_ctrl.h"
#include "economy/skins/skin_service.h"
#include "framework/braxel.h"
#include "player/player_skin_repository.h"
#include "tests/screens/collection_page.h"
#include "ui/kit/fold_head.h"

namespace braxel {
namespace {

using namespace protodata;
using engine::Object;
using SelectPage = StuffPageCtrl::SelectPage;

TEST_F(CollectionPage, ARefusedUnlockIsRevertedAndCanBeRepeated) {
    constexpr int kIvory = 400003;
    answeredByTest = {Protocol::C2S_380_SET_SKIN_UNLOCK_STATUS, Protocol::C2S_52_SELECT_SKIN};
    Login();
    Enter(SelectPage::Piece);
    PanelMgr::Instance().OpenPanel<CollectionSkinPanel>("CollectionPiecePanel")->SetData(kIvory, 2);
    driver.StepSeconds(0.5);
    Object& card = *Panel("CollectionPiecePanel").Find("m_Back");
    const auto isShown = [&](const char* action) { return card.Find(action)->IsActive(); };

    driver.Tap(*card.Find("m_UnlockBtn"));
    EXPECT_TRUE(isShown("m_UseBtn"));
    EXPECT_EQ(Sent<C2S_380_set_skin_unlock_status>().unlockstatus(), 2);
    Answer<S2C_381_set_skin_unlock_status>(CODE_33_SELECT_NO_UNLOCK_SKIN);
    EXPECT_TRUE(isShown("m_UnlockBtn"));
    EXPECT_TRUE(PanelMgr::Instance().HasPanel("UITipPanel"));
    PanelMgr::Instance().ClosePanel("UITipPanel");

    driver.Tap(*card.Find("m_UnlockBtn"));
    Sent<C2S_380_set_skin_unlock_status>();
    Answer(S2C_381_set_skin_unlock_status());
    driver.StepSeconds(0.5);  // a double click on "Unlock" would not reach it
    driver.Tap(*card.Find("m_UseBtn"));
    EXPECT_EQ(Sent<C2S_52_select_skin>().skin().whitepiece(), kIvory);
    EXPECT_TRUE(isShown("m_UsingBtn"));
    Answer(S2C_53_select_skin());
    EXPECT_TRUE(IsSilent());

    card.Find<PhaseOptions>("Options")->Choose(3);  // not unlocked yet
    for (const char* action : {"m_UnlockBtn", "m_UseBtn", "m_UsingBtn"})
        EXPECT_FALSE(isShown(action)) << action;
}

TEST_F(CollectionPage, TheFirstUpgradeNeedsNoShards) {
    constexpr int kMaple = 400001;
    collected.skins.clear_skinlist();
    collected.Own(kMaple, 0, {1});
    collected.used.mutable_skin()->set_whitepiecephase(1);
    Login();
    Enter(SelectPage::Piece);
    PanelMgr::Instance().OpenPanel<CollectionSkinPanel>("CollectionPiecePanel")->SetData(kMaple, 2);
    const Object& card = *Panel("CollectionPiecePanel").Find("m_Back");
    EXPECT_TRUE(card.Find("m_UnlockBtn")->IsActive());
    card.Find<PhaseOptions>("Options")->Choose(3);
    EXPECT_FALSE(card.Find("m_UnlockBtn")->IsActive());
}

TEST_F(CollectionPage, AFoldedSectionKeepsItsUpcomingSets) {
    Login();
    Enter(SelectPage::None);
    auto& list = *Page().Find<engine::RecyclingList>("m_PieceView");
    const auto rows = [&] { return list.Source()->GetNumberOfCells(list); };
    EXPECT_EQ(rows(), 2 + 3 + 3);  // in each section, four sets and three that will follow
    driver.Tap(*list.CellAt(0)->Find("Title"));
    EXPECT_EQ(rows(), 2 + 1 + 3);
    driver.StepSeconds(0.3);
    driver.Tap(*list.CellAt(1)->Child(0).Find("Picture"));
    EXPECT_FALSE(PanelMgr::Instance().HasPanel("CollectionPiecePanel"));
    driver.Tap(*list.CellAt(0)->Find("Title"));
    EXPECT_EQ(rows(), 2 + 3 + 3);
    driver.StepSeconds(0.3);
    driver.Tap(*list.CellAt(1)->Child(0).Find("Picture"));
    EXPECT_TRUE(PanelMgr::Instance().HasPanel("CollectionPiecePanel"));
}

TEST_F(CollectionPage, FoldedSectionsAreOpenAgainWhenThePageComesBack) {
    Login();
    Enter(SelectPage::None);
    const auto& list = *Page().Find<engine::RecyclingList>("m_PieceView");
    const auto heads = [&] {
        return std::ranges::count_if(list.GetObject().GetAllInChildren<FoldHead>(), [](const auto& head) {
            return head->GetObject().IsActiveInHierarchy() && head->IsOpen();
        });
    };
    const auto before = heads();
    driver.Tap(*list.CellAt(0)->Find("Title"));
    driver.StepSeconds(0.3);
    driver.Tap(*Page().Find("Tabs/Hands"));
    driver.StepSeconds(0.3);
    driver.Tap(*Page().Find("Tabs/Pieces"));
    driver.StepSeconds(0.3);
    EXPECT_EQ(heads(), before);
}

TEST_F(CollectionPage, ATenthEmoteReplacesTheFirst) {
    for (const int emote : {600003, 600006, 600008, 600009, 600010})
        collected.used.mutable_skin()->add_emotelist(emote);
    collected.Own(600011, 10, {1});
    Login();
    Enter(SelectPage::Emotion);
    const auto card = [&](int index) -> Object& {
        return Page()
            .Find<StuffPageEmotesGridView>("m_EmoteView")
            ->ActiveCells()[static_cast<std::size_t>(index)]
            ->GetObject();
    };
    EXPECT_TRUE(card(0).Find("InUse")->IsActive());
    driver.Tap(*card(6).Find("emoteHandler"));  // not unlocked yet
    EXPECT_TRUE(card(6).Find("m_ToolTip")->IsActive());
    EXPECT_FALSE(card(6).Find("InUse")->IsActive());
    driver.Tap(*card(10).Find("emoteHandler"));
    EXPECT_TRUE(card(10).Find("InUse")->IsActive());
    EXPECT_FALSE(card(0).Find("InUse")->IsActive());
}

TEST_F(CollectionPage, AnEmoteStaysUnlockedWhenItsShardsAreTradedAway) {
    constexpr int kShy = 600005;
    collected.skins.mutable_skinlist(12)->set_chips(0);
    ASSERT_EQ(collected.skins.skinlist(12).cid(), kShy);
    Login();
    Enter(SelectPage::Emotion);
    const Object& card = Page().Find<StuffPageEmotesGridView>("m_EmoteView")->ActiveCells()[4]->GetObject();
    EXPECT_FALSE(card.Find("m_Lock")->IsActive());
    EXPECT_TRUE(card.Find("InUse")->IsActive());
    driver.Tap(*card.Find("emoteHandler"));
    EXPECT_FALSE(card.Find("InUse")->IsActive());
}

class SavedGames : public CollectionPage {
protected:
    SavedGames() {
        answeredByTest = {Protocol::C2S_112_GET_COLLECTION_GAME_LIST, Protocol::C2S_108_COLLECTION_GAME,
                          Protocol::C2S_360_LEAVE_EMOTE_TO_GAME};
    }

    static S2C_113_get_collection_game_list PageOf(int first, int pages) {
        S2C_113_get_collection_game_list page;
        for (int id = first; id < first + 6; ++id) *page.add_gamelist() = Game(id, SLOW, "1. e4");
        page.set_total(pages);
        page.set_totalgameindex(6 * pages);
        return page;
    }
    static StuffPageGameSavesGridView& List() {
        return *Page().Find<StuffPageGameSavesGridView>("m_SaveView/m_GridView");
    }
    void ToTheEnd() {
        List().JumpTo(static_cast<int>(List().Items().size()) - 1, 1);
        driver.StepSeconds(0.1);
    }
};

TEST_F(SavedGames, PagesAreLoadedOneByOneAndAgainAfterAFailure) {
    Login();
    Enter(SelectPage::Save);
    Sent<C2S_112_get_collection_game_list>();
    Answer(PageOf(1, 3));
    for (const int page : {1, 2}) {
        ToTheEnd();
        EXPECT_EQ(Sent<C2S_112_get_collection_game_list>().page(), page);
        if (page == 1) {
            Answer<S2C_113_get_collection_game_list>(CODE_8_SERVER_ERROR);
            List().JumpTo(0);
            ToTheEnd();
            EXPECT_EQ(Sent<C2S_112_get_collection_game_list>().page(), page);
        }
        Answer(PageOf(1 + 6 * page, 3));
    }
    ToTheEnd();
    EXPECT_TRUE(IsSilent());
    EXPECT_EQ(List().Items().size(), 18u);

    // After a visit to another tab the list is loaded again, but keeps its scroll position.
    const float place = List().GetScroller().Position();
    Page().Get<StuffPageCtrl>()->Select(SelectPage::Piece);
    Page().Get<StuffPageCtrl>()->Select(SelectPage::Save);
    for (const int page : {0, 1, 2}) {
        EXPECT_EQ(Sent<C2S_112_get_collection_game_list>().page(), page);
        Answer(PageOf(1 + 6 * page, 3));
    }
    EXPECT_TRUE(IsSilent());
    EXPECT_EQ(List().Items().size(), 18u);
    EXPECT_EQ(List().GetScroller().Position(), place);
}

TEST_F(SavedGames, AnEmptyListRequestsNoFurtherPages) {
    Login();
    Enter(SelectPage::Save);
    Sent<C2S_112_get_collection_game_list>();
    Answer(S2C_113_get_collection_game_list());
    ToTheEnd();
    EXPECT_TRUE(IsSilent());
    EXPECT_EQ(Text(Page(), "m_SaveView/m_TxtTotalNum"), "0 GAMES");
    EXPECT_TRUE(Page().Find("m_SaveView/Empty")->IsActive());
}

TEST_F(SavedGames, ALongTitleIsCutBetweenCharacters) {
    Login();
    Enter(SelectPage::Piece);
    const auto game = std::make_shared<GameEntity>(Game(5, SLOW, "1. e4"), kUid);
    PanelMgr::Instance().OpenPanel<ISavedGameCard>("GameSavesAddPanel")->SetData(game);
    driver.StepSeconds(0.5);
    Object& card = *Panel("GameSavesAddPanel").Find("m_Back");
    const auto field = card.Find<engine::InputField>("m_InputTitle");
    field->SetText(std::string(68, 'a') + "😀😀😀");
    EXPECT_EQ(field->Text(), std::string(68, 'a'));
    EXPECT_TRUE(card.Find("m_Limit")->IsActive());
    for (int tap = 0; tap < 2; ++tap) driver.Tap(*card.Find("Buttons/m_ConfirmBtn"));
    EXPECT_EQ(Sent<C2S_108_collection_game>().title().size(), 68u);
    Answer<S2C_109_collection_game>(CODE_124_SAVE_GAME_IS_MAX);
    EXPECT_TRUE(IsSilent());
    EXPECT_TRUE(PanelMgr::Instance().HasPanel("UITipPanel"));
    EXPECT_FALSE(PanelMgr::Instance().HasPanel("GameSavesAddPanel"));
}

TEST_F(SavedGames, ARefusedEmoteIsReverted) {
    Login();
    GameInfoData ofOthers = Game(5, SLOW, "1. e4");
    ofOthers.set_whiteuseruid(8);
    const auto game = std::make_shared<GameEntity>(ofOthers, 8);
    PanelMgr::Instance().OpenPanel<ISavedGameCard>("GameSavesAddEmotesPanel")->SetData(game);
    const auto& list =
        *Panel("GameSavesAddEmotesPanel").Find<GameSavesAddEmotesGridView>("m_Back/m_GridView");
    const auto shown = [&] {
        std::vector<int> emotes;
        for (const LeaveEmote& emote : list.Items()) emotes.push_back(emote.emoteid());
        return emotes;
    };
    EXPECT_EQ(shown(), std::vector{0});  // the button that leaves an emote
    Braxel::ChessGameService().LeaveEmote(game, 600004);
    EXPECT_EQ(shown(), std::vector{600004});
    EXPECT_EQ(Sent<C2S_360_leave_emote_to_game>().uid(), 5);
    Answer<S2C_361_leave_emote_to_game>(CODE_54_SEND_NO_SELECT_EMOTE);
    EXPECT_EQ(shown(), std::vector{0});
    EXPECT_EQ(game->LeaveEmoteIndex, 0);
}

}  // namespace
}  // namespace braxel
