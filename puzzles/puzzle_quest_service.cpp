#include "puzzles/puzzle_quest_service.h"

#include "economy/quests/quest_service.h"
#include "framework/braxel.h"
#include "net/network_mgr.h"
#include "net/signed_request.h"

namespace braxel {

PuzzleQuestService& Braxel::PuzzleQuestService() {
    static braxel::PuzzleQuestService service;
    return service;
}

void PuzzleQuestService::PuzzleComplete(std::int64_t questUID, int progress) {
    const QuestPtr quest = Braxel::QuestService().GetQuestEntity(questUID);
    if (!quest || quest->Progress != progress) return;
    quest->Progress.SetValue(progress + 1);
    NetworkMgr::Instance().Send(SignedRequest<protodata::C2S_398_add_quest_progress>(questUID));
}

}  // namespace braxel
