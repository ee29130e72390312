#include "net/gate.h"

#include <gtest/gtest.h>

#include <fmt/format.h>

namespace braxel {
namespace {

std::string Meaning(const std::string& text) {
    const auto answer = GateAnswer::Parse(text);
    if (!answer) return "gate failure";
    if (answer->HasServer()) return fmt::format("{} {}", answer->host, answer->port);
    return answer->maintenanceEnd == 0 ? "update" : fmt::format("maintenance {}", answer->maintenanceEnd);
}

TEST(Gate, AnswersNameAServerAMaintenanceOrAnUpdate) {
    const std::pair<const char*, const char*> table[] = {
        {R"({"gate":"play.example.org:7000"})", "play.example.org 7000"},
        {R"({"gate":"10.0.0.1:7000","Maintenance":5})", "10.0.0.1 7000"},
        {R"({"gate":"10.0.0.1"})", "gate failure"},
        {R"({"gate":"10.0.0.1:"})", "gate failure"},
        {R"({"gate":"10.0.0.1:70000"})", "gate failure"},
        {R"({"gate":"10.0.0.1:70x"})", "gate failure"},
        {R"({"gate":":7000"})", "gate failure"},
        {R"({"Maintenance":1800000000})", "maintenance 1800000000"},
        {R"({"gate":"","Maintenance":"1800000000"})", "maintenance 1800000000"},
        {R"({"Maintenance":"soon"})", "gate failure"},
        {R"({})", "update"},
        {R"([1])", "gate failure"},
        {"<html>", "gate failure"},
        {"", "gate failure"},
    };
    for (const auto& [text, meaning] : table) EXPECT_EQ(Meaning(text), meaning) << text;
}

}  // namespace
}  // namespace braxel
