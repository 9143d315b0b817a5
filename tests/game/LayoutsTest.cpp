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

double brightness(Color color) {
    auto linear = [](int channel) {
        double part = channel / 255.;
        return part <= 0.04045 ? part / 12.92 : std::pow((part + 0.055) / 1.055, 2.4);
    };
    return 0.2126 * linear(color.r) + 0.7152 * linear(color.g) + 0.0722 * linear(color.b);
}

// 1 for equal colours, 21 for black on white.
double contrast(Color a, Color b) {
    auto [dark, light] = std::minmax({brightness(a), brightness(b)});
    return (light + 0.05) / (dark + 0.05);
}

// While it exists, only what lies behind a text can be seen: neither what is drawn after it nor any other text.
class OnlyBehind {
public:
    explicit OnlyBehind(Text* text) {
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
            _blanked.emplace_back(letters, letters->opacity());
            letters->setCascading(false);  // a plate may hang on it
            letters->setOpacity(0);
        }
    }
    ~OnlyBehind() {
        for (Node* node : _hidden) node->setVisible(true);
        for (auto [letters, opacity] : _blanked) {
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
    std::vector<std::pair<Text*, int>> _blanked;
};

// The contrast of the letters with what lies behind them, or with their outline; nothing if that is up to another
// layout. A quarter of the ground may be worse.
std::optional<double> contrastOf(Text* text) {
    Color letters = text->textColor() * text->color();
    if (text->outlineWidth() >= 2) return contrast(letters, text->outlineColor());
    OnlyBehind behind(text);
    Node* root = text;
    while (root->parent()) root = root->parent();
    Transform toWorld = text->toWorld();
    Rect box = toWorld.apply(Rect{0, 0, text->size().width, text->size().height});
    auto* ground = make<RenderTarget>(Size{box.width, box.height});
    Transform toTarget = root->toParent();
    toTarget.tx -= box.x;
    toTarget.ty -= box.y;
    ground->draw(root, toTarget);
    std::vector<double> found;
    auto pixels = ground->pixels();
    for (std::size_t i = 0; i < pixels.size(); i += 4)
        if (pixels[i + 3] > 230) found.push_back(contrast(letters, {pixels[i], pixels[i + 1], pixels[i + 2]}));
    if (found.empty() || found.size() < pixels.size() / 8) return {};
    auto quarter = found.begin() + static_cast<std::ptrdiff_t>(found.size() / 4);
    std::ranges::nth_element(found, quarter);
    return *quarter;
}

bool isSeen(Node* node) {
    for (; node; node = node->parent())
        if (!node->isVisible() || node->opacity() < 128 || node->scale() == 0) return false;
    return true;
}

// Some texts have a copy in front of them, and are its shadow.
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

// Small letters need a contrast of 4.5 with what lies behind them, large ones 3.
TEST(LayoutsTest, TextsCanBeRead) {
    constexpr float large = 24;
    // The code moves or colours their texts before they are seen.
    const std::set<std::string> arranged{"popup_CS_remuneration.csb", "shop_gacha_step_3.csb"};
    setAssetPath("../assets");
    setSearchPaths({"", "csb", "material"});
    std::set<std::string> faults;
    for (auto& file : allLayouts()) {
        if (arranged.contains(file)) continue;
        auto& animations = layoutFile(file, "")->animations;
        for (std::size_t look = 0; look < std::max<std::size_t>(animations.size(), 1); ++look) {
            Node* root = loadLayout(file);
            if (!animations.empty()) {
                Timeline* timeline = loadTimeline(file);
                root->run(timeline);
                timeline->jumpToLastFrame(
                    animations.front().name);  // most screens come in before they do anything else
                timeline->jumpToLastFrame(animations[look].name);
            }
            for (Node* node : findMatching(root, ".*")) {
                auto* text = dynamic_cast<Text*>(node);
                if (!text || !isSeen(text) || isShadow(text) || dynamic_cast<TextField*>(text->parent())) continue;
                if (text->text().empty()) text->setText("見本");
                const bool isLarge = text->style().size >= large;
                auto found = contrastOf(text);
                if (!found || *found >= (isLarge ? 3 : 4.5)) continue;
                char fault[200];
                std::snprintf(fault, sizeof fault, "%s: %s \"%.60s\" has %.1f", file.c_str(), text->name().c_str(),
                              text->text().c_str(), *found);
                faults.insert(fault);
            }
        }
    }
    std::string complaints;
    for (auto& fault : faults) complaints += "\n" + fault;
    EXPECT_EQ(complaints, "");
}
