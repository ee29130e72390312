#include <gtest/gtest.h>

#include <asio/ssl.hpp>
#include <cstdlib>

#include "engine/testing/driver.h"
#include "net/frames.h"
#include "net/socket_thread.h"

namespace braxel {
namespace {

using asio::ip::tcp;

constexpr const char* kCertificate = PROJECT_DIR "/tests/net/localhost.pem";

// Accepts one client, with a certificate for "localhost", and returns what it sends.
std::string Receive(tcp::acceptor& acceptor) {
    asio::ssl::context context(asio::ssl::context::tls_server);
    context.use_certificate_chain_file(kCertificate);
    context.use_private_key_file(kCertificate, asio::ssl::context::pem);
    asio::ssl::stream<tcp::socket> client(acceptor.accept(), context);
    asio::error_code error;
    client.handshake(asio::ssl::stream_base::server, error);
    std::string received;
    asio::read(client, asio::dynamic_buffer(received), asio::transfer_exactly(12), error);
    return received;
}

TEST(Tls, OnlyAServerWithAValidCertificateForItsNameIsTold) {
    const std::string frame = ClientFrame(1, 4, "");
    struct {
        const char *host, *trusted;
        ConnectError result;
        std::string received;
    } const cases[] = {{"localhost", kCertificate, ConnectError::None, frame},
                       {"127.0.0.1", kCertificate, ConnectError::Untrusted, ""},
                       {"localhost", "/dev/null", ConnectError::Untrusted, ""}};
    for (const auto& [host, trusted, result, received] : cases) {
        SCOPED_TRACE(std::string(host) + ", trusting " + trusted);
        setenv("SSL_CERT_FILE", trusted, 1);
        asio::io_context io;
        tcp::acceptor acceptor(io, {asio::ip::address_v4::loopback(), 0});
        std::string text;
        std::thread server([&] { text = Receive(acceptor); });

        engine::Driver driver;
        driver.KeepPace();
        std::optional<ConnectError> reported;
        SocketThread socket([&](int, ConnectError error) {
            if (!reported) reported = error;
        });
        socket.Connect(1, host, std::to_string(acceptor.local_endpoint().port()), true);
        EXPECT_TRUE(driver.StepUntil([&] { return reported.has_value(); }));
        EXPECT_EQ(reported, result);
        socket.Write(frame);
        server.join();
        EXPECT_EQ(text, received);
    }
    unsetenv("SSL_CERT_FILE");
}

}  // namespace
}  // namespace braxel
