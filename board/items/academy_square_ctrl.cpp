#include "board/items/academy_square_ctrl.h"

#include <map>

#include "board/items/square_text.h"
#include "engine/core/random.h"
#include "engine/scene/component_types.h"

namespace braxel {

void AcademySquareCtrl::Init(const std::string& pos, const std::string& squad) {
    static const std::map<std::string, std::string> pictures{{"squad1", "academySquad1"},
                                                             {"squad2", "academySquad2"},
                                                             {"squad3", "academySquad3"},
                                                             {"squad4", "academySquad4"}};
    PlaceOn(SquareFromText(pos));
    if (const auto found = pictures.find(squad); found != pictures.end()) Show(found->second);
    StartRoutine(Appear());
}

// Squares that are marked together appear one after the other.
engine::Routine AcademySquareCtrl::Appear() {
    m_Renderer->GetObject().SetActive(false);
    co_await engine::Seconds(engine::Random::Get().Real(0, 0.25f));
    m_Renderer->GetObject().SetActive(true);
}

REGISTER_COMPONENT(AcademySquareCtrl);

}  // namespace braxel
