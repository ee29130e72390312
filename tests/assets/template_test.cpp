#include <gmock/gmock.h>

#include <pugixml.hpp>

#include "engine/data/files.h"
#include "engine/render/sprite.h"
#include "engine/testing/driver.h"

namespace engine {
namespace {

void FindMissingSprites(const pugi::xml_node& element, const std::string& file,
                        std::vector<std::string>& faults) {
    const std::string sprite = element.attribute("sprite").value();
    std::shared_ptr<const Sprite> found;
    if (!sprite.empty()) FromText(sprite, found);
    if (!sprite.empty() && !found) faults.push_back(file + ": there is no sprite \"" + sprite + "\"");
    for (const pugi::xml_node& child : element.children()) FindMissingSprites(child, file, faults);
}

// Finds broken references, which players would otherwise meet when they open the screen.
TEST(Templates, AllLoad) {
    Driver driver;
    const std::filesystem::path pack = PACK_DIR;
    Resources::Get().SetRoot(pack);
    std::vector<std::string> faults;
    int count = 0;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(pack)) {
        if (entry.path().extension() != ".xml") continue;
        ++count;
        const std::string path = entry.path().lexically_relative(pack).replace_extension();
        try {
            const std::string text = ReadFile(entry.path());
            Template::Parse(path, text);
            pugi::xml_document document;
            document.load_string(text.c_str());
            FindMissingSprites(document, path, faults);
        } catch (const std::exception& error) {
            faults.push_back(error.what());
        }
    }
    EXPECT_GT(count, 0);
    EXPECT_THAT(faults, testing::IsEmpty());
}

}  // namespace
}  // namespace engine
