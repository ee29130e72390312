#pragma once

#include <string_view>

namespace braxel {

// Why a connection, or the attempt to get one, was given up.
enum class ConnectError {
    None,
    GateError,     // the gate didn't answer, or not with an address
    WriteOuttime,  // no reply in time
    ReadError,     // also when the server closed the connection or sent nonsense
    WriteError,
    SocketConnectOutTime,
    SocketConnectFail,
};

std::string_view Describe(ConnectError error);

}  // namespace braxel
