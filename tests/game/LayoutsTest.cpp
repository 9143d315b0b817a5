#include "engine/engine.h"
#include "engine/scene/LayoutFile.h"
#include <algorithm>
#include <filesystem>
#include <gtest/gtest.h>
#include <sstream>

using namespace engine;

namespace {

std::vector<std::string> allLayouts() {
    std::vector<std::string> files;
    for (auto& entry : std::filesystem::recursive_directory_iterator("../assets/csb"))
        if (entry.path().extension() == ".csb")
            files.push_back(std::filesystem::relative(entry.path(), "../assets/csb"));
    return files;
}

// The log does not say where a missing picture was named, so this finds the first file name of `complaint` in the
// layouts.
std::string placeOf(const std::string& complaint) {
    std::istringstream words(complaint);
    for (std::string word; words >> word;) {
        if (word.find('.') == word.npos) continue;
        for (auto& file : allLayouts()) {
            std::string text = readText(file).value_or("");
            if (std::size_t at = text.find(word); at != text.npos)
                return file + ":" + std::to_string(1 + std::count(text.begin(), text.begin() + at, '\n')) + ": ";
        }
    }
    return "";
}

}  // namespace

// Building a layout and applying each of its keys logs everything missing that it names: nodes, attributes, pictures,
// sprite sheets, other layouts.
TEST(LayoutsTest, LackNothingThatTheyName) {
    setAssetPath("../assets");
    setSearchPaths({"", "csb", "material"});
    std::string complaints;
    setLogListener([&](LogLevel, const std::string& line) { complaints += "\n" + placeOf(line) + line; });
    for (auto& file : allLayouts()) {
        Node* root = loadLayout(file);
        if (!root) continue;
        for (auto& animation : layoutFile(file, "")->animations)
            for (auto& track : animation.tracks)
                for (auto& key : track.keys)
                    if (Node* node = track.findNode(root); node && key.set) key.set(*node);
    }
    setLogListener({});
    EXPECT_FALSE(allLayouts().empty());
    EXPECT_EQ(complaints, "");
}
