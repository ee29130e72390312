#include "engine/scene/scenes.h"

#include <gtest/gtest.h>

#include <fstream>

#include "engine/scene/component_types.h"
#include "engine/testing/driver.h"
#include "engine/testing/temp_folder.h"

namespace engine {
namespace {

std::string sceneTrace;

class SceneTracer : public Component {
public:
    void OnCreate() override { sceneTrace += "create "; }
    void OnStart() override { sceneTrace += "start "; }
    void OnUpdate() override { sceneTrace += "update "; }
    void OnDestroy() override { sceneTrace += "destroy "; }

    Ref<Object> camera = Bind("/Canvas/UICamera");
};
REGISTER_COMPONENT(SceneTracer);

std::string TakeSceneTrace() {
    return std::exchange(sceneTrace, "");
}

TEST(ScenesTest, LoadCompletesInALaterFrame) {
    Driver driver;
    sceneTrace.clear();
    const TempFolder root;
    std::filesystem::create_directories(root / "Scenes");
    for (const char* name : {"Lobby", "Game"}) {
        std::ofstream(root / "Scenes" / (std::string(name) + ".xml"))
            << "<scene><object name='" << name << "'><SceneTracer/></object>"
            << "<object name='Canvas'><object name='UICamera'/></object></scene>";
    }
    Resources::Get().SetRoot(root);
    Scenes& scenes = Scenes::Get();
    Connections connections;
    connections += scenes.onLoaded.Add([](const std::string& name) { sceneTrace += "loaded:" + name + " "; });
    Object::Create("Canvas").KeepAcrossScenes();

    scenes.Load("Lobby");
    scenes.Load("Game");  // replaces the first one, which then raises no event
    EXPECT_EQ(TakeSceneTrace(), "");
    driver.Step();
    EXPECT_EQ(TakeSceneTrace(), "create loaded:Game start update ");
    EXPECT_TRUE(Object::FindInScene("/Canvas/UICamera"));

    const Ref<Object> game = &Driver::Find("/Game");
    scenes.Load("Game");
    EXPECT_TRUE(game);
    driver.Step();
    EXPECT_FALSE(game);
    EXPECT_EQ(TakeSceneTrace(), "destroy create loaded:Game start update ");

    scenes.Load("Nowhere");
    driver.Step();
    EXPECT_TRUE(Object::FindInScene("/Game"));
    EXPECT_EQ(scenes.Current(), "Game");
    EXPECT_TRUE(driver.Logged("there is no scene \"Nowhere\""));
}

}  // namespace
}  // namespace engine
