#include "academy/map/academy_repository.h"

#include <algorithm>

#include "economy/rewards/package_service.h"
#include "engine/core/log.h"
#include "framework/braxel.h"
#include "net/network_mgr.h"
#include "net/signed_request.h"
#include "protocol/limits.h"

namespace braxel {

using namespace protodata;

namespace {

// The next map arrives later. On a slow line the player is back at the lessons by then.
void MarkCompleted(AcademyRepository& academy, int lessonId) {
    const std::string chapter = academy.GetSectionId(lessonId);
    if (chapter.empty()) return;
    AcademyEntity map = *academy.AcademyEntity.Value();
    *map.LessonChapterStateMap.Find(chapter)->Find(lessonId) = true;
    academy.AcademyEntity.SetValue(std::make_shared<const AcademyEntity>(std::move(map)));
}

}  // namespace

// ---- Requests

void AcademyRepository::GetAcademyMapStatus() {
    NetworkMgr::Instance().Send(
        SignedRequest<C2S_414_get_map_status>(), [this](const S2C_415_get_map_status& status) {
            AcademyEntity.SetValue(std::make_shared<const braxel::AcademyEntity>(status));
        });
}

void AcademyRepository::CompleteLesson(int lessonId,
                                       std::function<void(const S2C_417_complete_lesson&)> onResponse,
                                       std::function<void()> onRefused) {
    auto request = SignedRequest<C2S_416_complete_lesson>();
    request.set_cid(lessonId);
    NetworkMgr::Instance().Send(
        request,
        [=, this](const S2C_417_complete_lesson& reply) {
            engine::log::Info("#AcademyService# Completed lesson: {0} response: {1}", lessonId,
                              Error_Name(reply.errorcode()));
            MarkCompleted(*this, lessonId);
            onResponse(reply);
            GetAcademyMapStatus();
        },
        [this, onRefused = std::move(onRefused)](Error) {
            GetAcademyMapStatus();
            onRefused();
        });
}

void AcademyRepository::CompleteStar(const std::string& chapterId,
                                     std::function<void(const S2C_421_complete_skill_star&)> onResponse) {
    auto request = SignedRequest<C2S_420_complete_skill_star>();
    request.set_chapter(chapterId);
    NetworkMgr::Instance().Send(request, [=](const S2C_421_complete_skill_star& reply) {
        engine::log::Info("#AcademyService# Complete Star for section: {0} response: {1}", chapterId,
                          Error_Name(reply.errorcode()));
        if (onResponse) onResponse(reply);
    });
}

void AcademyRepository::OpenPackage(bool isSubPackage) {
    auto request = SignedRequest<C2S_418_open_map_package>();
    request.set_opensub(isSubPackage);
    NetworkMgr::Instance().Send(
        request,
        [=, this](const S2C_419_open_map_package& reply) {
            const AcademyPtr& state = AcademyEntity.Value();
            Braxel::PackageService().PackageRewardDistribute(
                {reply.rewardlist().begin(), reply.rewardlist().end()},
                isSubPackage ? state->MapSubPackageId : state->MapPackageId);
            GetAcademyMapStatus();
        },
        [this](Error) { GetAcademyMapStatus(); });
}

// ---- What is done

std::string AcademyRepository::GetSectionId(int lessonId) const {
    if (!AcademyEntity.Value()) return {};
    for (const auto& [chapter, lessons] : AcademyEntity.Value()->LessonChapterStateMap) {
        if (lessons.ContainsKey(lessonId)) return chapter;
    }
    return {};
}

bool AcademyRepository::IsLessonCompleted(int id) const {
    const std::string chapter = GetSectionId(id);
    return !chapter.empty() && AcademyEntity.Value()->LessonChapterStateMap.At(chapter).At(id);
}

int AcademyRepository::CompletedLessons(const braxel::AcademyEntity::LessonStates& lessons) {
    return static_cast<int>(
        std::ranges::count_if(lessons.Values(), [](bool completed) { return completed; }));
}

int AcademyRepository::LessonsRemainingToCompleteSection(const std::string& sectionId) const {
    const AcademyPtr& state = AcademyEntity.Value();
    const auto* lessons = state ? state->LessonChapterStateMap.Find(sectionId) : nullptr;
    if (!lessons) return -1;
    return std::max(0, protodata::LessonsToComplete(sectionId) - CompletedLessons(*lessons));
}

bool AcademyRepository::SkillStarsUnlocked() const {
    return AcademyEntity.Value() && AcademyEntity.Value()->SkillStarChapterMap.Count() > 0;
}

bool AcademyRepository::SectionHasSkillStar(const std::string& sectionId) const {
    if (!SkillStarsUnlocked()) return false;
    const bool* isEarned = AcademyEntity.Value()->SkillStarChapterMap.Find(sectionId);
    return isEarned && !*isEarned;
}

}  // namespace braxel
