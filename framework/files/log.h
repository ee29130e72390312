#pragma once

#include <filesystem>
#include <string>

namespace braxel {

// A log file for each start, in "Log" below the player's data. Lines may come from any thread; one thread
// writes them, and closing writes out every line that waits.
class Log {
public:
    enum class LogLevel { Debug, Info, Warning, Error, Exception };

    static void Awake();  // opens a new file and starts writing
    static void Reset();  // writes what is left and closes the file

    static void Info(const std::string& message);
    static void Warning(const std::string& message, const std::string& callPath = {}, int callLine = 0);
    static void Error(const std::string& message, const std::string& callPath = {}, int callLine = 0);
    static void Exception(const std::string& message, const std::string& callPath = {}, int callLine = 0);

    static LogLevel GetLogLevel();
    static void SetLogLevel(LogLevel level);  // lower levels are dropped

    // Of the file closed last, and of the open one; empty where there is none.
    static std::filesystem::path lastLogFilePath();
    static std::filesystem::path currentLogFilePath();
};

}  // namespace braxel
