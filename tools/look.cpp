#include "engine/engine.h"
#include <cstdio>
#include <filesystem>

using namespace engine;

namespace {

// NAME.csb, NAME.csb:ANIMATION (its last frame) or NAME.csb:ANIMATION@FRAME.
Node* build(const std::string& wanted) {
    std::size_t colon = std::min(wanted.find(':'), wanted.size()), at = std::min(wanted.find('@'), wanted.size());
    Node* root = loadLayout(wanted.substr(0, colon));
    if (!root || colon == wanted.size()) return root;
    Timeline* timeline = loadTimeline(wanted.substr(0, colon));
    root->run(timeline);
    std::string animation = wanted.substr(colon + 1, at - colon - 1);
    if (at == wanted.size())
        timeline->jumpToLastFrame(animation);
    else if (auto range = timeline->range(animation))
        timeline->jumpToFrame(range->first + std::atoi(wanted.c_str() + at + 1));
    return root;
}

}  // namespace

// Shows what layouts look like, side by side, without the game around them.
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
        Node* root = build(arguments[i]);
        if (!root) return 1;
        auto* ground = make<Panel>();
        ground->setSize(screen);
        ground->setBackground({150, 205, 160});
        ground->setClipping(true);
        // Centre a layout that is smaller than the screen.
        if (root->size().width < screen.width || root->size().height < screen.height)
            root->setPosition({(screen.width - root->size().width) / 2, (screen.height - root->size().height) / 2});
        ground->addChild(root);
        Transform place;
        place.tx = static_cast<float>(i - 2) * (screen.width + gap);
        picture->draw(ground, place);
    }
    bool isSaved = false;
    picture->save(out.filename(), [&](bool ok, const std::string&) { isSaved = ok; });
    step(0);
    return isSaved ? 0 : 1;
}
