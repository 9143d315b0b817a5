#include "engine/engine.h"
#include <cstdio>
#include <filesystem>

using namespace engine;

namespace {

// "NAME.csb", or "NAME.csb:ANIMATION" for an animation's last frame, or "NAME.csb:ANIMATION@FRAME". Null: no such
// layout.
Node* loadFrame(const std::string& argument) {
    const std::size_t colon = std::min(argument.find(':'), argument.size());
    const std::size_t at = std::min(argument.find('@'), argument.size());
    const std::string name = argument.substr(0, colon);
    Node* root = loadLayout(name);
    const bool hasAnimation = colon < argument.size(), hasFrame = at < argument.size();
    if (!root || !hasAnimation) return root;
    Timeline* timeline = loadTimeline(name);
    root->run(timeline);
    const std::string animation = argument.substr(colon + 1, at - colon - 1);
    if (!hasFrame)
        timeline->jumpToLastFrame(animation);
    else if (auto range = timeline->frameRange(animation))
        timeline->jumpToFrame(range->first + std::atoi(argument.c_str() + at + 1));
    return root;
}

}  // namespace

// Saves a picture of layouts side by side, to look at them without playing to their screens.
int main(int count, char** arguments) {
    if (count < 3) {
        std::puts("Usage: look OUT.png NAME.csb[:ANIMATION[@FRAME]]...");
        return 1;
    }
    setAssetPath(ASSETS);
    setSearchPaths({"", "csb", "material"});
    std::filesystem::path out = std::filesystem::absolute(arguments[1]);
    setWritablePath(out.parent_path() / "");

    constexpr float gap = 20;
    Size screen = viewSize();
    auto columns = static_cast<float>(count - 2);
    auto* picture = make<RenderTarget>(Size{columns * (screen.width + gap) - gap, screen.height}, Color{40, 40, 40});
    for (int i = 2; i < count; ++i) {
        Node* root = loadFrame(arguments[i]);
        if (!root) return 1;
        auto* background = make<Panel>();
        background->setSize(screen);
        background->setBackground({150, 205, 160});
        background->setClipping(true);
        const bool isSmaller = root->size().width < screen.width || root->size().height < screen.height;
        if (isSmaller)
            root->setPosition({(screen.width - root->size().width) / 2, (screen.height - root->size().height) / 2});
        background->addChild(root);
        Transform toItsColumn;
        toItsColumn.tx = static_cast<float>(i - 2) * (screen.width + gap);
        picture->draw(background, toItsColumn);
    }
    bool isSaved = false;
    picture->save(out.filename(), [&](bool ok, const std::string&) { isSaved = ok; });
    step(0);
    return isSaved ? 0 : 1;
}
