#pragma once

#include <functional>
#include <string>

namespace braxel {

class AcademyMapManager;

// Ways out of a lesson. To the map, with the lessons of the chapter unless that is "", or with a ceremony.
void LeaveForMap(const std::string& sectionId, std::function<void(AcademyMapManager&)> ceremony = {});
void PlayLessonAfter(int cid);  // after the last one to the map

}  // namespace braxel
