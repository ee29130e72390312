#include <iostream>

#include "tools/artist/contact_sheet.h"
#include "tools/artist/pack.h"
#include "tools/artist/recipe.h"
#include "tools/artist/studio.h"
#include "tools/count_option.h"

namespace {

constexpr const char* kUsage =
    "Usage: artist [--art FOLDER] --pack FOLDER\n"
    "       artist [--art FOLDER] --contact-sheet FAMILY OUT.png\n"
    "       artist [--art FOLDER] --board-sheet FAMILY PIXELS OUT.png\n"
    "Draws all recipes below the art folder (assets/art) into a resource pack, or one family for a look:\n"
    "beside each other, or on the squares of a board that measure so many pixels.\n";

void Run(const std::vector<std::string>& arguments) {
    std::filesystem::path art = "assets/art", pack, sheet;
    std::string family;
    int square = 0;
    for (size_t i = 0; i < arguments.size(); ++i) {
        const auto value = [&] {
            if (++i == arguments.size()) throw std::invalid_argument(kUsage);
            return arguments[i];
        };
        if (arguments[i] == "--art") {
            art = value();
        } else if (arguments[i] == "--pack") {
            pack = value();
        } else if (arguments[i] == "--contact-sheet") {
            family = value();
            sheet = value();
        } else if (arguments[i] == "--board-sheet") {
            family = value();
            square = CountOption("--board-sheet", value(), 1);
            sheet = value();
        } else {
            throw std::invalid_argument(kUsage);
        }
    }
    if (pack.empty() == sheet.empty()) throw std::invalid_argument(kUsage);

    std::vector<artist::Picture> pictures;
    for (const std::string& name : family.empty() ? artist::FindFamilies(art) : std::vector{family}) {
        auto more = artist::ReadRecipe(art, name);
        std::move(more.begin(), more.end(), std::back_inserter(pictures));
    }
    artist::Studio studio(artist::Studio::UserCache());
    const auto files = studio.Draw(pictures);
    if (sheet.empty()) {
        artist::FillPack(pack, pictures, files);
    } else if (square > 0) {
        artist::SaveBoardSheet(sheet, pictures, files, square);
    } else {
        artist::SaveContactSheet(sheet, pictures, files);
    }
    std::cout << pictures.size() << " pictures, " << studio.DrawnAnew() << " of them drawn anew\n";
}

}  // namespace

int main(int count, char** arguments) {
    try {
        Run({arguments + 1, arguments + count});
        return 0;
    } catch (const std::exception& error) {
        std::cerr << "artist: " << error.what() << '\n';
        return 1;
    }
}
