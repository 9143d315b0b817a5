#include "engine/engine.h"
#include "engine/scene/LayoutFile.h"
#include <algorithm>
#include <filesystem>
#include <gtest/gtest.h>
#include <set>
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

// The log names a missing picture, but not the layout that needs it. Returns the place in the layout, as "FILE:LINE: ",
// or "" if there is none.
std::string findInLayouts(const std::string& logLine) {
    std::istringstream words(logLine);
    for (std::string word; words >> word;) {
        const bool isFileName = word.find('.') != word.npos;
        if (!isFileName) continue;
        for (auto& file : allLayouts()) {
            std::string text = readText(file).value_or("");
            if (std::size_t at = text.find(word); at != text.npos)
                return file + ":" + std::to_string(1 + std::count(text.begin(), text.begin() + at, '\n')) + ": ";
        }
    }
    return "";
}

// The relative luminance of the web's accessibility guidelines: 0 is black, 1 is white.
double brightness(Color color) {
    auto linear = [](int channel) {
        double part = channel / 255.;
        return part <= 0.04045 ? part / 12.92 : std::pow((part + 0.055) / 1.055, 2.4);
    };
    return 0.2126 * linear(color.r) + 0.7152 * linear(color.g) + 0.0722 * linear(color.b);
}

// From 1 for equal colours to 21 for black and white.
double contrast(Color a, Color b) {
    auto [dark, light] = std::minmax({brightness(a), brightness(b)});
    return (light + 0.05) / (dark + 0.05);
}

// While this exists, only the background of a text is drawn: no letters, and nothing that comes after the text.
class BackgroundOnly {
public:
    explicit BackgroundOnly(Text* text) {
        Node* node = text;
        for (; node->parent(); node = node->parent()) {
            auto& siblings = node->parent()->children();
            auto later = std::ranges::find(siblings, node, [](auto& sibling) { return sibling.get(); });
            for (++later; later != siblings.end(); ++later) hide(later->get());
        }
        hide(text);
        for (Node* other : findMatching(node, ".*")) {
            auto* letters = dynamic_cast<Text*>(other);
            if (!letters) continue;
            _emptied.emplace_back(letters, letters->opacity());
            letters->setCascading(false);  // a child of the text may be its background, and stays visible
            letters->setOpacity(0);
        }
    }
    ~BackgroundOnly() {
        for (Node* node : _hidden) node->setVisible(true);
        for (auto [letters, opacity] : _emptied) {
            letters->setCascading(true);
            letters->setOpacity(opacity);
        }
    }

private:
    void hide(Node* node) {
        if (node->isVisible()) _hidden.push_back(node);
        node->setVisible(false);
    }
    std::vector<Node*> _hidden;
    std::vector<std::pair<Text*, int>> _emptied;  // with their former opacities
};

// The contrast of the letters with their outline or, if they have none, with at least three quarters of the
// background's pixels. nullopt: the layout has no background there, as the game shows it in front of another one.
std::optional<double> contrastOf(Text* text) {
    Color letters = text->textColor() * text->color();
    if (text->outlineWidth() >= 2) return contrast(letters, text->outlineColor());
    BackgroundOnly backgroundOnly(text);
    Node* root = text;
    while (root->parent()) root = root->parent();
    Transform toWorld = text->toWorld();
    Rect box = toWorld.apply(Rect{0, 0, text->size().width, text->size().height});
    auto* background = make<RenderTarget>(Size{box.width, box.height});
    Transform toTarget = root->toParent();
    toTarget.tx -= box.x;
    toTarget.ty -= box.y;
    background->draw(root, toTarget);
    std::vector<double> contrasts;
    auto pixels = background->pixels();
    for (std::size_t i = 0; i < pixels.size(); i += 4) {
        const bool isOpaque = pixels[i + 3] > 230;
        if (isOpaque) contrasts.push_back(contrast(letters, {pixels[i], pixels[i + 1], pixels[i + 2]}));
    }
    // The background must fill half of the area. A pixel has four bytes.
    const bool hasBackground = !contrasts.empty() && contrasts.size() >= pixels.size() / 8;
    if (!hasBackground) return {};
    auto quarter = contrasts.begin() + static_cast<std::ptrdiff_t>(contrasts.size() / 4);
    std::ranges::nth_element(contrasts, quarter);
    return *quarter;
}

bool isSeen(Node* node) {
    for (; node; node = node->parent())
        if (!node->isVisible() || node->opacity() < 128 || node->scale() == 0) return false;
    return true;
}

// Whether an equal text is in front of `text`, at almost the same place.
bool isShadow(Text* text) {
    if (!text->parent()) return false;
    auto& siblings = text->parent()->children();
    auto self = std::ranges::find(siblings, text, [](auto& sibling) { return sibling.get(); });
    return std::any_of(self + 1, siblings.end(), [text](auto& sibling) {
        auto* copy = dynamic_cast<Text*>(sibling.get());
        return copy && copy->text() == text->text() && copy->position().distance(text->position()) < 5;
    });
}

}  // namespace

// The engine logs an error for each node, attribute, picture, sprite sheet or layout that does not exist.
TEST(LayoutsTest, EverythingThatALayoutNamesExists) {
    setAssetPath("../assets");
    setSearchPaths({"", "csb", "material"});
    std::string faults;
    setLogListener([&](LogLevel, const std::string& line) { faults += "\n" + findInLayouts(line) + line; });
    for (auto& file : allLayouts()) {
        Node* root = loadLayout(file);
        if (!root) continue;
        for (auto& animation : readLayoutFile(file, "")->animations)
            for (auto& track : animation.tracks)
                for (auto& key : track.keys)
                    if (Node* node = track.findNode(root); node && key.set) key.set(*node);
    }
    setLogListener({});
    EXPECT_FALSE(allLayouts().empty());
    EXPECT_EQ(faults, "");
}

TEST(LayoutsTest, TextsHaveEnoughContrastToBeRead) {
    constexpr float largeSize = 24;
    constexpr double minLargeContrast = 3, minSmallContrast = 4.5;
    const std::set<std::string> changedByCode{"popup_CS_remuneration.csb", "shop_gacha_step_3.csb"};
    setAssetPath("../assets");
    setSearchPaths({"", "csb", "material"});
    std::set<std::string> faults;
    for (auto& file : allLayouts()) {
        if (changedByCode.contains(file)) continue;
        auto& animations = readLayoutFile(file, "")->animations;
        for (std::size_t look = 0; look < std::max<std::size_t>(animations.size(), 1); ++look) {
            Node* root = loadLayout(file);
            if (!animations.empty()) {
                Timeline* timeline = loadTimeline(file);
                root->run(timeline);
                const std::string& opening = animations.front().name;  // most screens play it first
                timeline->jumpToLastFrame(opening);
                timeline->jumpToLastFrame(animations[look].name);
            }
            for (Node* node : findMatching(root, ".*")) {
                auto* text = dynamic_cast<Text*>(node);
                if (!text || !isSeen(text) || isShadow(text) || dynamic_cast<TextField*>(text->parent())) continue;
                if (text->text().empty()) text->setText("見本");
                const double minContrast = text->style().size >= largeSize ? minLargeContrast : minSmallContrast;
                const std::optional<double> contrast = contrastOf(text);
                if (!contrast || *contrast >= minContrast) continue;
                char fault[200];
                std::snprintf(fault, sizeof fault, "%s: %s \"%.60s\" has %.1f", file.c_str(), text->name().c_str(),
                              text->text().c_str(), *contrast);
                faults.insert(fault);
            }
        }
    }
    std::string list;
    for (auto& fault : faults) list += "\n" + fault;
    EXPECT_EQ(list, "");
}
