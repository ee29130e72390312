#pragma once

#include <cstdint>
#include <string>

namespace braxel {

enum class ESceneType { NONE, LOGIN, LOBBY, GAME, PUZZLE, ACADEMY, MAX };

// What a scene is entered with; each scene has its own kind.
struct SceneParam {
    virtual ~SceneParam() = default;
};

// What one of the five top-level screens does beyond loading its engine scene. The layers above derive from
// it and hand their scenes to SceneMgr; the same object serves every later entry.
class Scene {
public:
    virtual ~Scene() = default;

    // Inside EntryScene. The new engine scene was asked for, but its objects don't exist yet.
    virtual void Entry(const SceneParam& /*param*/) {}
    // Once for each entry, when they do; never if the scene has been left meanwhile.
    virtual void OnLoaded() {}
    virtual void Exit() {}
};

struct SceneLobbyParam : SceneParam {
    explicit SceneLobbyParam(bool isAnalysis) : m_IsReturnToPrevioutUI(isAnalysis) {}

    bool m_IsReturnToPrevioutUI;  // the lobby's panels are only hidden, and come back as they were
};

enum class GameLive;  // from where a game screen is opened

struct SceneGameParam : SceneParam {
    SceneGameParam(std::int64_t uid, GameLive live, bool wasOnScreen = false)
        : m_UId(uid), m_Live(live), wasOnScreen(wasOnScreen) {}

    std::int64_t m_UId;
    GameLive m_Live;
    bool wasOnScreen;  // the same game, until now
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

// One or two of these are set: a lesson file, a lesson's id, or a section to practise.
struct AcademySceneParam : SceneParam {
    std::string m_Path;
    int m_Cid = 0;
    bool m_IsPractice = false;
    std::string m_SectionID;
};

}  // namespace braxel
