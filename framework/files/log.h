#pragma once

#include <filesystem>
#include <string>

namespace braxel {

// A log file for each start, in the folder "Log" of the player's data. Any thread can log. A separate thread
// writes the lines, and closing the file writes all that are waiting.
class Log {
public:
    enum class LogLevel { Debug, Info, Warning, Error, Exception };

    static void Awake();  // opens a new file and starts writing
    static void Reset();  // writes the remaining lines and closes the file

    static void Info(const std::string& message);
    static void Warning(const std::string& message, const std::string& callPath = {}, int callLine = 0);
    static void Error(const std::string& message, const std::string& callPath = {}, int callLine = 0);
    static void Exception(const std::string& message, const std::string& callPath = {}, int callLine = 0);

    static LogLevel GetLogLevel();
    static void SetLogLevel(LogLevel level);  // lower levels are dropped

    // The path of the file that was closed last, and of the open one; empty if there is none.
    static std::filesystem::path lastLogFilePath();
    static std::filesystem::path currentLogFilePath();
};

}  // namespace braxel
