#include "server/people/lines.h"

#include <fmt/format.h>

#include <algorithm>
#include <cctype>
#include <set>
#include <vector>

#include "server/chat/chat.h"
#include "server/world.h"

namespace server {

using namespace protodata;

namespace {

constexpr int kRemembered = 30;

std::set<std::string> Words(const std::string& text, auto isSeparator) {
    std::set<std::string> words;
    std::string word;
    for (const char c : text + ' ') {
        if (c != ' ' && !isSeparator(c)) {
            word += static_cast<char>(std::tolower(static_cast<unsigned char>(c)));
        } else if (!word.empty()) {
            words.insert(std::exchange(word, {}));
        }
    }
    return words;
}

// Returns a line that wasn't used recently, if possible.
std::string Pick(World& world, Uid chat, std::vector<std::string> lines) {
    std::set<std::string> used;
    for (const auto& entry : LatestEntries(world, chat, kRemembered))
        used.insert(entry.chatmessage().content());
    std::ranges::shuffle(lines, world.random);
    const auto fresh = std::ranges::find_if(lines, [&](const auto& line) { return !used.contains(line); });
    return fresh != lines.end() ? *fresh : lines.at(0);
}

std::vector<std::string> Column(const nlohmann::json& rows, const char* column, auto fits) {
    std::vector<std::string> lines;
    for (const auto& row : rows) {
        if (fits(row.at(column).template get<std::string>())) lines.push_back(row.at("text"));
    }
    return lines;
}

}  // namespace

std::string SmallTalk(World& world, Uid chat) {
    const std::string place = chat == kGlobalChat ? "Global" : "Squad";
    return Pick(world, chat, Column(world.lines["Talk"], "where", [&](const std::string& where) {
                    return where == "Any" || where == place;
                }));
}

std::string AnswerTo(World& world, Uid chat, const std::string& text, const std::string& name) {
    const auto words = Words(text, [](char c) { return std::ispunct(static_cast<unsigned char>(c)) != 0; });
    const auto& answers = world.lines["Answers"];
    auto lines = Column(answers, "to", [&](const std::string& to) {
        const auto wanted = Words(to, [](char c) { return c == '|'; });
        return std::ranges::any_of(wanted, [&](const auto& word) { return words.contains(word); });
    });
    if (lines.empty() && text.find('?') != std::string::npos)
        lines = Column(answers, "to", [](const std::string& to) { return to == "?"; });
    if (lines.empty()) lines = Column(answers, "to", [](const std::string& to) { return to.empty(); });
    for (std::string& line : lines) line = fmt::format(fmt::runtime(line), name);
    return Pick(world, chat, std::move(lines));
}

std::string CommentOn(World& world, Uid chat, const SquadMessageData& quoted) {
    const std::string kind = quoted.has_gamemessage()                 ? "Game"
                             : quoted.has_fingerguessinggamemessage() ? "Hands"
                                                                      : "Text";
    return Pick(world, chat,
                Column(world.lines["Quotes"], "of", [&](const std::string& of) { return of == kind; }));
}

std::string AnyMotto(World& world) {
    const auto& mottos = world.lines["Mottos"];
    return mottos[world.random() % mottos.size()].at("text");
}

}  // namespace server
