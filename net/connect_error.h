#pragma once

#include <string_view>

namespace braxel {

// Why a connection, or an attempt to connect, has failed.
enum class ConnectError {
    None,
    GateError,     // the gate didn't answer, or sent no address
    WriteOuttime,  // there was no reply in time
    ReadError,     // also if the server closed the connection or sent invalid data
    WriteError,
    SocketConnectOutTime,
    SocketConnectFail,
    Untrusted,  // the certificate of the gate or the server is not accepted
};

std::string_view Describe(ConnectError error);

}  // namespace braxel
