#include "ui/kit/number_text.h"

#include "engine/text/format.h"

namespace braxel {
namespace {

// Returns up to three digits, as many of them as possible after the decimal point.
std::string Shorten(std::int64_t num, std::int64_t unit) {
    const std::int64_t whole = num / unit;
    const std::int64_t hundredths = num % unit * 100 / unit;
    if (whole >= 1000) return std::to_string(whole);
    std::string text =
        std::to_string(whole) + "." + (hundredths < 10 ? "0" : "") + std::to_string(hundredths);
    text.resize(4);
    text.erase(text.find_last_not_of('0') + 1);
    if (text.ends_with('.')) text.pop_back();
    return text;
}

}  // namespace

std::string ToItemNumString(std::int64_t num) {
    if (num < 10'000) return engine::Format("{0:N0}", num);
    return num < 1'000'000 ? Shorten(num, 1000) + "k" : Shorten(num, 1'000'000) + "m";
}

std::string ToKNumString(std::int64_t num) {
    return num < 1000 ? std::to_string(num) : std::to_string(num / 1000) + "k";
}

}  // namespace braxel
