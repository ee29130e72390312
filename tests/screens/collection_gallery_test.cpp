#include "chess/game/game_dialogs.h"
#include "chess/records/collecttion_game_repository.h"
#include "economy/screens/collection/collection_skin_panel.h"
#include "tests/screens/collection_page.h"
#include "tests/ui/gallery.h"

namespace braxel {
namespace {

using SelectPage = StuffPageCtrl::SelectPage;

class CollectionGallery : public CollectionPage {
protected:
    CollectionGallery() {
        engine::AudioDevice::UseSilence();
        server.onRequest = [this, toOthers = server.onRequest](const FakeServer::Request& request) {
            if (request.messageId != protodata::Protocol::C2S_112_GET_COLLECTION_GAME_LIST) {
                return toOthers(request);
            }
            server.Send(request.clientMessageId, request.messageId + 1, collected.saved.SerializeAsString());
        };
    }

    void Save(const char* name, std::function<void()> open) {
        ShowInThreeShapes(driver, {name, [open = std::move(open)](engine::Driver&) { open(); }});
    }
    template <class T>
    static T& Open(const char* name) {
        return *PanelMgr::Instance().OpenPanel<T>(name);
    }
    static ISavedGameCard& OpenForGame(const char* name) {
        auto& card = Open<ISavedGameCard>(name);
        card.SetData(CollecttionGameRepository::Instance().Get(32));
        return card;
    }
};

TEST_F(CollectionGallery, Pages) {
    Login();
    Save("CollectionPieces", [&] { Enter(SelectPage::Piece); });
    Save("CollectionHands", [&] { Enter(SelectPage::Hand); });
    Save("CollectionEmotes", [&] { Enter(SelectPage::Emotion); });
    Save("CollectionSaves", [&] { Enter(SelectPage::Save); });
}

TEST_F(CollectionGallery, Cards) {
    Login();
    Save("PieceSet", [] { Open<CollectionSkinPanel>("CollectionPiecePanel").SetData(400003, 2); });
    Save("PieceSetLocked", [] { Open<CollectionSkinPanel>("CollectionPiecePanel").SetData(400008, 1); });
    Save("Hand", [] { Open<CollectionSkinPanel>("CollectionHandPanel").SetData(500001, 3); });
    Save("SaveGame", [] { OpenForGame("GameSavesAddPanel"); });
    Save("RemoveGame", [] { OpenForGame("GameSavesRemovePanel"); });
    Save("SortGames", [] { PanelMgr::Instance().OpenPanel("GameSavesSortPanel"); });
    Save("LeftEmotes", [&] {
        OpenForGame("GameSavesAddEmotesPanel");
        driver.StepSeconds(0.5);
        const auto& list = *Panel("GameSavesAddEmotesPanel").Find<engine::CellLayout>("m_Back/m_GridView");
        driver.Tap(*list.ActiveCells()[1]->GetObject().Find("m_Emote"));
    });
}

}  // namespace
}  // namespace braxel
