#include "tools/robot/robot.h"

#include <fmt/format.h>

#include <stdexcept>

#include "client/start.h"
#include "engine/data/files.h"
#include "engine/data/json.h"
#include "engine/scene/scenes.h"

Robot::Robot(const std::filesystem::path& folder, std::uint16_t gatePort, glm::ivec2 window)
    : driver(window) {
    engine::Folders& folders = engine::Folders::Get();
    folders.persistentData = folder;
    engine::Json deployment = engine::ReadJson(folders.data / "Config/deployment.json");
    deployment["profiles"]["local"]["gate"] = fmt::format("http://127.0.0.1:{}/GET", gatePort);
    engine::ReplaceFile(folder / "deployment.json", deployment.dump());
    braxel::StartClient(folder / "deployment.json", "local");
    driver.KeepPace();
    engine::Scenes::Get().Load("Boot");
}

void Robot::WaitFor(const std::string& path, double atMostSeconds) {
    if (!driver.StepUntil([&] { return Sees(path); }, atMostSeconds))
        throw std::runtime_error(path + " never came");
}

void Robot::Tap(const std::string& path) {
    WaitFor(path);
    std::string problem;
    const auto isDone = [&] {
        try {
            driver.Tap(path);
            return true;
        } catch (const std::exception& error) {
            problem = error.what();
            return false;
        }
    };
    if (!driver.StepUntil(isDone)) throw std::runtime_error(problem);
}

bool Robot::Sees(const std::string& path) {
    const auto object = engine::Object::FindInScene(path);
    return object && object->IsActiveInHierarchy();
}
