/*
 * Checks that a singleton bound to a battle ends with it and is made anew on the next access,
 * while one with the default life type stays the same object.
 */
#include "framework/singleton.h"

#include <gtest/gtest.h>

namespace braxel {
namespace {

int released = 0;

class Hands : public VuvuSingleton<Hands> {
public:
    int initialised = 0;

private:
    // Goes through Instance, so the object must already be reachable while it is being
    // initialised.
    void OnInit() override { ++Instance().initialised; }
    void OnRelease() override { ++released; }
    VuvuSingetonLifeType GetSingletonLifeType() const override { return VuvuSingetonLifeType::InBattle; }
};

class Account : public VuvuSingleton<Account> {};

TEST(Singleton, EndsWithItsLifeTypeAndBeginsAnew) {
    VuvuSingletonMgr::EndAll();
    released = 0;
    EXPECT_FALSE(Hands::IsInstanceExist());
    Hands::Instance().initialised += 10;
    // Initialising once gives 1, and the 10 added makes 11.
    EXPECT_EQ(Hands::Instance().initialised, 11);
    Account& account = Account::Instance();

    VuvuSingletonMgr::StartBattle();
    EXPECT_EQ(released, 0);
    VuvuSingletonMgr::EndBattle();
    EXPECT_EQ(released, 1);
    EXPECT_FALSE(Hands::IsInstanceExist());
    EXPECT_EQ(&Account::Instance(), &account);
    EXPECT_EQ(Hands::Instance().initialised, 1);
}

}  // namespace
}  // namespace braxel
