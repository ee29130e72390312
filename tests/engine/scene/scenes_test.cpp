#include "engine/scene/scenes.h"

#include <gtest/gtest.h>

#include <fstream>

#include "engine/scene/component_types.h"
#include "engine/testing/driver.h"
#include "engine/testing/temp_folder.h"

namespace engine {
namespace {

std::string trace;

class SceneTracer : public Component {
public:
    void OnCreate() override { trace += "create "; }
    void OnStart() override { trace += "start "; }
    void OnUpdate() override { trace += "update "; }
    void OnDestroy() override { trace += "destroy "; }

    Ref<Object> camera = Bind("/Canvas/UICamera");
};
REGISTER_COMPONENT(SceneTracer);

std::string Trace() {
    return std::exchange(trace, "");
}

TEST(ScenesTest, LoadCompletesInALaterFrame) {
    Driver driver;
    trace.clear();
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
    connections += scenes.onLoaded.Add([](const std::string& name) { trace += "loaded:" + name + " "; });
    Object::Create("Canvas").KeepAcrossScenes();

    scenes.Load("Lobby");
    scenes.Load("Game");  // replaces the first, whose event never comes
    EXPECT_EQ(Trace(), "");
    driver.Step();
    EXPECT_EQ(Trace(), "create loaded:Game start update ");
    EXPECT_TRUE(Object::FindInScene("/Canvas/UICamera"));

    const Ref<Object> game = &Driver::Find("/Game");
    scenes.Load("Game");
    EXPECT_TRUE(game);
    driver.Step();
    EXPECT_FALSE(game);
    EXPECT_EQ(Trace(), "destroy create loaded:Game start update ");

    scenes.Load("Nowhere");
    driver.Step();
    EXPECT_TRUE(Object::FindInScene("/Game"));
    EXPECT_EQ(scenes.Current(), "Game");
    EXPECT_TRUE(driver.Logged("there is no scene \"Nowhere\""));
}

}  // namespace
}  // namespace engine
