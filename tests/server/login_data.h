#pragma once

#include <map>
#include <string>

#include "protocol/login_data.h"
#include "tests/server/client.h"

namespace server {

// The data that a client requests when it signs in.
class LoginData {
public:
    explicit LoginData(Client& client) {
        protodata::C2S_354_get_login_data request;
        for (const protodata::LoginDatum& datum : protodata::kLoginData) request.add_ids(datum.id);
        const auto reply = client.Ask<protodata::S2C_355_get_login_data>(request);
        EXPECT_EQ(reply.data_size(), request.ids_size());
        for (int i = 0; i < reply.data_size(); ++i) data_[request.ids(i)] = reply.data(i);
    }

    template <class Reply>
    Reply Get() const {
        Reply reply;
        EXPECT_TRUE(reply.ParseFromString(data_.at(IdOf(reply) - 1)));
        EXPECT_EQ(reply.errorcode(), protodata::CODE_0_OK);
        return reply;
    }

private:
    std::map<int, std::string> data_;
};

}  // namespace server
