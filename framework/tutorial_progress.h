#pragma once

// A new player's progress in the tutorials: a number that the device stores as "TutorialProgress", and that
// only increases. Each path has its own steps up to kAcademyShown; all later steps are shared. Usage events
// use the same numbers.
//
// Each step has the name of an event, and a comment with the class that sets it. Some steps are set by a file
// in assets/Tutorial, as its "checkpointStepNumber". These numbers are stored on players' devices, so a new
// step must use a free one.
namespace braxel::TutorialProgress {

namespace Pvp {
constexpr int kFirstGameFound = 3;    // TutorialManager
constexpr int kFirstGameOver = 4;     // LiveGameResultPanel; from here on, signing in leads to the lobby
constexpr int kFirstRewardTaken = 5;  // an event only
constexpr int kModeShown = 7;         // level_1_modes_pvp.json
constexpr int kSecondGameBegun = 8;   // TutorialManager, by the first move
constexpr int kSecondGameOver = 9;    // LiveGameResultPanel
constexpr int kAllModesShown = 12;    // level_2_modes_pvp.json
constexpr int kEnd = 20;              // not set: the later steps are below
}  // namespace Pvp

namespace Puzzles {
constexpr int kFirstStageSolved = 8;    // an event only; from here on, signing in leads to the lobby
constexpr int kFirstRewardTaken = 9;    // PuzzleGameService
constexpr int kModeShown = 10;          // level_1_modes_puzzle.json
constexpr int kSecondRewardTaken = 18;  // GameRewardPanel
constexpr int kAllModesShown = 19;      // level_2_modes_puzzle.json
constexpr int kFreePuzzle = 21;         // set by no tutorial: the player has to solve one more puzzle
constexpr int kFreePuzzleSolved = 25;   // PuzzleGamePanel
constexpr int kEnd = 28;                // not set: the later steps are below
}  // namespace Puzzles

namespace Learn {
constexpr int kMapShown = 3;       // level_1_intro_academy.json
constexpr int kLessonDone = 5;     // AcademyDirector
constexpr int kNamed = 7;          // EnterNamePanel; the first star is shown then
constexpr int kAllModesShown = 8;  // LobbyTutorials
}  // namespace Learn

constexpr int kAcademyShown = 200;  // level_2_academy_pvp.json, …_puzzle.json, level_2_modes_academy.json
constexpr int kCollectionShown = 300;  // LobbyTutorials
constexpr int kTrainShown = 500;       // LobbyTutorials
constexpr int kTrainRewarded = 501;    // GameRewardPanel
constexpr int kMarketShown = 510;      // LobbyTutorials
constexpr int kSquadsShown = 600;      // LobbyTutorials
constexpr int kEnd = 610;              // set by GMPanel, to skip all

}  // namespace braxel::TutorialProgress
