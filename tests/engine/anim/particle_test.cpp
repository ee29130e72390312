#include "engine/anim/particle_system.h"

#include "tests/engine/stage.h"

namespace engine {
namespace {

using Particles = Stage;

TEST_F(Particles, StopWhenTheLastHasGone) {
    Object& effect =
        Build(R"(<object name='effect'><ParticleSystem rate='0' burst='5' life='0.5' duration='0.1'/>
        <object name='smoke'><ParticleSystem rate='100' life='0.2' duration='1' loop='true'/></object></object>)");
    const Ref<ParticleSystem> burst = effect.Get<ParticleSystem>(),
                              smoke = effect.Find<ParticleSystem>("smoke");
    EXPECT_TRUE(burst->IsStopped());
    burst->Play();
    driver.StepSeconds(3);
    EXPECT_FALSE(burst->IsStopped());  // the smoke is a part of it
    burst->Stop();
    driver.StepSeconds(0.1);
    EXPECT_FALSE(burst->IsStopped());
    driver.StepSeconds(0.2);
    EXPECT_TRUE(burst->IsStopped());

    smoke->emission = 0;
    smoke->Play();
    driver.StepSeconds(0.5);
    smoke->Stop();
    EXPECT_TRUE(smoke->IsStopped());  // nothing was emitted
    smoke->emission = 1;
    burst->Play();
    driver.Step(2);
    burst->Stop();
    burst->Clear();
    EXPECT_TRUE(burst->IsStopped());
    burst->Play();
    driver.Step(2);
    effect.SetActive(false);
    effect.SetActive(true);
    EXPECT_TRUE(burst->IsStopped());
}

}  // namespace
}  // namespace engine
