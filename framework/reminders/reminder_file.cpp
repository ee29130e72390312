#include "framework/reminders/reminder_file.h"

#include <cstdint>
#include <ctime>
#include <stdexcept>
#include <type_traits>

namespace braxel {
namespace {

constexpr char kVersion = 1;

// The file contains local times, as ticks of 100 ns since the year 1.
using Ticks = std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>;
constexpr Ticks kUnixEpoch{621'355'968'000'000'000};

std::int64_t ToLocalTicks(engine::WallTime time) {
    const std::time_t seconds = std::chrono::system_clock::to_time_t(time);
    std::tm local{};
    localtime_r(&seconds, &local);
    const auto shifted = time.time_since_epoch() + std::chrono::seconds(local.tm_gmtoff);
    return (std::chrono::floor<Ticks>(shifted) + kUnixEpoch).count();
}

engine::WallTime FromLocalTicks(std::int64_t ticks) {
    const auto sinceEpoch = Ticks(ticks) - kUnixEpoch;
    const auto whole = std::chrono::floor<std::chrono::seconds>(sinceEpoch);
    const std::time_t seconds = whole.count();
    std::tm local{};
    gmtime_r(&seconds, &local);
    local.tm_isdst = -1;
    const std::time_t time = std::mktime(&local);
    return std::chrono::system_clock::from_time_t(time) +
           std::chrono::duration_cast<engine::WallTime::duration>(sinceEpoch - whole);
}

class Writer {
public:
    template <class T>
    void Number(T value) {
        auto bits = static_cast<std::make_unsigned_t<T>>(value);
        for (std::size_t i = 0; i < sizeof(T); ++i) bytes += static_cast<char>(bits >> 8 * i);
    }
    void Optional(std::optional<int> value) {
        bytes += static_cast<char>(value.has_value());
        if (value) Number<std::int32_t>(*value);
    }
    void Text(std::string_view text) {
        std::size_t length = text.size();
        for (; length >= 0x80; length >>= 7) bytes += static_cast<char>(length | 0x80);
        bytes += static_cast<char>(length);
        bytes += text;
    }

    std::string bytes;
};

class Reader {
public:
    explicit Reader(std::string_view bytes) : bytes_(bytes) {}

    std::string_view Take(std::size_t count) {
        if (count > bytes_.size()) throw std::runtime_error("the file ends too early");
        const std::string_view taken = bytes_.substr(0, count);
        bytes_.remove_prefix(count);
        return taken;
    }
    template <class T>
    T Number() {
        std::make_unsigned_t<T> bits = 0;
        int shift = 0;
        for (const char byte : Take(sizeof(T))) {
            bits |= std::make_unsigned_t<T>(static_cast<unsigned char>(byte)) << shift;
            shift += 8;
        }
        return static_cast<T>(bits);
    }
    std::optional<int> Optional() {
        if (Number<std::uint8_t>() == 0) return {};
        return Number<std::int32_t>();
    }
    std::string Text() {
        std::size_t length = 0;
        for (int shift = 0;; shift += 7) {
            if (shift > 28) throw std::runtime_error("a text has an invalid length");
            const auto part = Number<std::uint8_t>();
            length |= std::size_t{part & 0x7Fu} << shift;
            if (part < 0x80) return std::string(Take(length));
        }
    }

private:
    std::string_view bytes_;
};

}  // namespace

std::string WriteReminders(const std::vector<PendingNotification>& reminders) {
    Writer writer;
    writer.bytes += kVersion;
    writer.Number(static_cast<std::int32_t>(reminders.size()));
    for (const auto& [id, record, scheduled] : reminders) {
        writer.Optional(id);
        writer.Text(record.title);
        writer.Text(record.text);
        writer.Text("");  // a subtitle, which this platform doesn't show
        writer.Text(record.channel);
        writer.Text(record.data);
        writer.Optional(record.badgeNumber);
        writer.Number(ToLocalTicks(record.fireTime));
    }
    return writer.bytes;
}

std::vector<PendingNotification> ReadReminders(std::string_view bytes) {
    Reader reader(bytes);
    const auto version = reader.Number<std::uint8_t>();
    if (version > kVersion) throw std::runtime_error("the file is from a newer version");
    std::vector<PendingNotification> reminders;
    for (auto left = reader.Number<std::int32_t>(); left > 0; --left) {
        PendingNotification reminder;
        reminder.id = reader.Optional();
        reminder.record.title = reader.Text();
        reminder.record.text = reader.Text();
        reader.Text();
        reminder.record.channel = reader.Text();
        if (version > 0) reminder.record.data = reader.Text();
        reminder.record.badgeNumber = reader.Optional();
        reminder.record.fireTime = FromLocalTicks(reader.Number<std::int64_t>());
        reminders.push_back(std::move(reminder));
    }
    return reminders;
}

}  // namespace braxel
