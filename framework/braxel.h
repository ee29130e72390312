#pragma once

namespace braxel {

class AcademyService;
class ChessGameService;
class FriendsService;
class HotWakeUpService;
class LocalNotificationService;
class LocalSaveService;
class LoginService;
class LuckCatService;
class MarketService;
class NotifyService;
class PackageService;
class PlayerService;
class PlayerSkinService;
class ProfileService;
class PuzzleGameService;
class PuzzleQuestService;
class QuestService;
class RewardService;
class SkinService;
class SquadService;
class SystemSettingService;
class TrainService;

// The service locator: `Braxel::PlayerService().ReportPlayer(uid)`. Each service is created on first use and
// exists until the process ends. Only for the main thread.
//
// Each accessor is defined beside its service, in the library that owns it:
//
//     PlayerService& Braxel::PlayerService() {
//         static braxel::PlayerService service;
//         return service;
//     }
class Braxel {
public:
    static braxel::LoginService& LoginService();
    static braxel::PlayerService& PlayerService();
    static braxel::ProfileService& ProfileService();
    static braxel::ChessGameService& ChessGameService();
    static braxel::HotWakeUpService& HotWakeUpService();
    static braxel::LocalNotificationService& LocalNotificationService();
    static braxel::PlayerSkinService& PlayerSkinService();
    static braxel::MarketService& MarketService();
    static braxel::LocalSaveService& LocalSaveService();
    static braxel::NotifyService& NotifyService();
    static braxel::FriendsService& FriendsService();
    static braxel::PackageService& PackageService();
    static braxel::LuckCatService& LuckCatService();
    static braxel::TrainService& TrainService();
    static braxel::RewardService& RewardService();
    static braxel::SkinService& SkinService();
    static braxel::SystemSettingService& SystemSettingService();
    static braxel::SquadService& SquadService();
    static braxel::PuzzleGameService& PuzzleGameService();
    static braxel::PuzzleQuestService& PuzzleQuestService();
    static braxel::QuestService& QuestService();
    static braxel::AcademyService& AcademyService();
};

}  // namespace braxel
