#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "protocol/system.pb.h"
#include "tests/server/client.h"

namespace server {
namespace {

using namespace protodata;

TEST(Accounts, SignInByDeviceThenByTokenAndGetTheLoginData) {
    RunningServer running;
    Client first(running.server.GamePort());
    first.SignIn();
    ASSERT_GT(first.token, 0);

    Client second(running.server.GamePort());
    second.token = first.token;
    C2S_66_change_client_status open;
    open.set_open(true);
    EXPECT_EQ(second.Ask<S2C_67_change_client_status>(open).errorcode(), CODE_0_OK);

    C2S_354_get_login_data request;
    for (const int id : {30,  54,  8,  32,  138, 136, 134, 208, 86,  64,  194, 318, 400, 404,
                         406, 408, 90, 144, 148, 104, 168, 244, 242, 252, 112, 340, 366, 80})
        request.add_ids(id);
    const auto data = second.Ask<S2C_355_get_login_data>(request);
    ASSERT_EQ(data.data_size(), request.ids_size());
    S2C_31_get_account_data account;
    ASSERT_TRUE(account.ParseFromString(data.data(0)));
    EXPECT_EQ(account.userdata().uid(), first.uid);
}

}  // namespace
}  // namespace server
