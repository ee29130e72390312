#pragma once

#include <cstdint>
#include <string>

namespace braxel {

enum class ESceneType { NONE, LOGIN, LOBBY, GAME, PUZZLE, ACADEMY, MAX };

// The parameters for entering a scene. Each scene has its own class.
struct SceneParam {
    virtual ~SceneParam() = default;
};

// The behaviour of one of the five top-level screens, besides loading its engine scene. The layers above
// derive from it and pass their scenes to SceneMgr. The same object is used for every visit.
class Scene {
public:
    virtual ~Scene() = default;

    // Called by EntryScene. The new engine scene was requested, but its objects don't exist yet.
    virtual void Entry(const SceneParam& /*param*/) {}
    // Called once per visit when the objects exist. Not called if the scene has already been left.
    virtual void OnLoaded() {}
    virtual void Exit() {}
};

struct SceneLobbyParam : SceneParam {
    explicit SceneLobbyParam(bool isReturn) : m_IsReturnToPrevioutUI(isReturn) {}

    bool m_IsReturnToPrevioutUI;  // whether the lobby's panels were only hidden, and reappear unchanged
};

enum class GameLive;  // the place from which a game screen is opened

struct SceneGameParam : SceneParam {
    SceneGameParam(std::int64_t uid, GameLive live, bool wasOnScreen = false)
        : m_UId(uid), m_Live(live), wasOnScreen(wasOnScreen) {}

    std::int64_t m_UId;
    GameLive m_Live;
    bool wasOnScreen;  // whether the same game was already on the screen
};

struct ScenePuzzleParam : SceneParam {
    enum class PuzzleModeType { Puzzle, QuestPuzzle };

    ScenePuzzleParam(int tier, int stage, int puzzle)
        : m_Tier(tier), m_Stage(stage), m_Puzzle(puzzle), m_ModeType(PuzzleModeType::Puzzle) {}
    explicit ScenePuzzleParam(std::int64_t questUID)
        : m_QuestUID(questUID), m_ModeType(PuzzleModeType::QuestPuzzle) {}

    int m_Tier = 0, m_Stage = 0, m_Puzzle = 0;
    std::int64_t m_QuestUID = 0;
    PuzzleModeType m_ModeType;
};

// Contains a lesson's file or id or, for practice, the id of a section.
struct AcademySceneParam : SceneParam {
    std::string m_Path;
    int m_Cid = 0;
    bool m_IsPractice = false;
    std::string m_SectionID;
};

}  // namespace braxel
