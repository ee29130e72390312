#include "protocol/protobuf_log.h"

#include <google/protobuf/stubs/common.h>

#if GOOGLE_PROTOBUF_VERSION < 4022000
#include <google/protobuf/stubs/logging.h>
#else
#include <absl/log/globals.h>
#include <absl/log/initialize.h>
#include <absl/log/log_entry.h>
#include <absl/log/log_sink.h>
#include <absl/log/log_sink_registry.h>
#endif

namespace protodata {
namespace {

void (*writeLine)(const std::string& line);

}  // namespace

#if GOOGLE_PROTOBUF_VERSION < 4022000

void RedirectProtobufLog(void (*write)(const std::string& line)) {
    writeLine = write;
    google::protobuf::SetLogHandler(
        [](google::protobuf::LogLevel, const char*, int, const std::string& line) { writeLine(line); });
}

#else

void RedirectProtobufLog(void (*write)(const std::string& line)) {
    struct Sink : absl::LogSink {
        void Send(const absl::LogEntry& entry) override { writeLine(std::string(entry.text_message())); }
    };
    writeLine = write;
    static Sink sink;
    absl::AddLogSink(&sink);
    absl::SetStderrThreshold(absl::LogSeverityAtLeast::kInfinity);
    absl::InitializeLog();  // before this, all lines are also printed
}

#endif

}  // namespace protodata
