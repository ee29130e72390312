#include "academy/map/academy_service.h"

#include "academy/map/academy_repository.h"
#include "framework/audio/handheld_mgr.h"
#include "framework/braxel.h"
#include "framework/config/confige_mgr.h"

namespace braxel {

using namespace protodata;

AcademyService& Braxel::AcademyService() {
    static braxel::AcademyService service;
    return service;
}

void AcademyService::GetAcademyMapStatus() {
    AcademyRepository::Instance().GetAcademyMapStatus();
}

void AcademyService::CompleteLesson(int lessonId,
                                    std::function<void(const S2C_417_complete_lesson&)> onResponse,
                                    std::function<void()> onRefused) {
    AcademyRepository::Instance().CompleteLesson(lessonId, std::move(onResponse), std::move(onRefused));
}

void AcademyService::CompleteStar(const std::string& chapterId,
                                  std::function<void(const S2C_421_complete_skill_star&)> onResponse) {
    AcademyRepository::Instance().CompleteStar(chapterId, std::move(onResponse));
}

void AcademyService::OpenPackage(bool isSubPackage) {
    HandheldMgr::VibrateHeavey();
    AcademyRepository::Instance().OpenPackage(isSubPackage);
}

std::vector<int> AcademyService::GetSectionCompleteLessons(const std::string& sectionId) {
    std::vector<int> lessons;
    for (const auto& [cid, lesson] : ConfigeMgr::Instance().m_Lessons) {
        if (lesson.chapter == sectionId && AcademyRepository::Instance().IsLessonCompleted(cid)) {
            lessons.push_back(cid);
        }
    }
    return lessons;
}

}  // namespace braxel
