#include "engine/platform/Sight.h"
#include "engine/base/ClassName.h"
#include "engine/draw/View.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Touch.h"
#include "engine/ui/Text.h"
#include "engine/ui/Widget.h"
#include <algorithm>

namespace engine {

namespace {

// ---- Finding ----

// Whether the node has that name, or its class has. The mangled name of a class outside all namespaces, as the game's
// are, is its length and the name itself: "8CSMenuUI".
bool isCalled(const Node& node, std::string_view name) {
    if (node.name() == name) return true;
    const std::string_view mangled = typeid(node).name();
    return mangled.substr(mangled.find_first_not_of("0123456789")) == name;
}

// Adds every node that the path may mean, back to front.
void collectNodes(Node* root, std::string_view path, std::vector<Node*>& nodes) {
    if (!root) return;
    if (path.empty()) {
        nodes.push_back(root);
        return;
    }
    const bool isAnywhereBelow = path.starts_with("//");  // else a direct child
    std::string_view rest = path;
    if (isAnywhereBelow)
        rest.remove_prefix(2);
    else if (path.starts_with('/'))
        rest.remove_prefix(1);
    const std::string name(rest.substr(0, rest.find('/')));
    rest.remove_prefix(name.size());
    if (!isAnywhereBelow) {
        collectNodes(root->child(name), rest, nodes);
        return;
    }
    for (auto& child : root->children()) {
        if (isCalled(*child, name)) collectNodes(child.get(), rest, nodes);
        collectNodes(child.get(), path, nodes);
    }
}

std::vector<Node*> findNodes(const std::string& path) {
    Scene* scene = runningScene();
    const bool isScene = scene && path.starts_with("//") && isCalled(*scene, path.substr(2));
    if (isScene) return {scene};
    std::vector<Node*> nodes;
    collectNodes(scene, path, nodes);
    return nodes;
}

bool isInside(const Node* node, const Node* outer) {
    while (node && node != outer) node = node->parent();
    return node;
}

std::string describe(Node* node) {
    if (!node->name().empty()) return node->name();
    const std::string name = "a nameless " + className(typeid(*node).name());
    while (node && node->name().empty()) node = node->parent();
    return node ? name + " in " + node->name() : name;
}

// ---- Seeing ----

Rect screen() { return {0, 0, viewSize().width, viewSize().height}; }

// Why the node is hidden by setVisible(), its own or that of a node above; "" when it is not.
std::string whyHidden(Node* node) {
    for (Node* above = node; above; above = above->parent())
        if (!above->isVisible()) return above == node ? "is hidden" : "is hidden with " + describe(above);
    return "";
}

bool isTransparent(Node* node) {
    if (node->opacity() == 0 && node->children().empty()) return true;
    for (; node; node = node->parent())
        if (node->opacity() == 0 && node->isCascading()) return true;
    return false;
}

// The texts of the node and its descendants, one line each.
std::string textOf(Node* node) {
    if (!node->isVisible()) return "";
    std::string text;
    if (auto* label = dynamic_cast<Text*>(node)) text = label->text();
    if (auto* label = dynamic_cast<BitmapText*>(node)) text = label->text();
    std::erase(text, '\n');
    if (!text.empty()) text += '\n';
    for (auto& child : node->children()) text += textOf(child.get());
    return text;
}

// Whether a word goes on from before that position to behind it.
bool isWithinWord(const std::string& text, std::size_t position) {
    if (position == 0 || position >= text.size()) return false;
    auto isLetter = [](unsigned char byte) { return std::isalnum(byte) != 0; };
    return isLetter(text[position - 1]) && isLetter(text[position]);
}

// Finds whole words only: "100" is not found in "1000".
bool hasWords(const std::string& text, const std::string& words) {
    std::size_t start = text.find(words);
    while (start != text.npos) {
        const bool areWhole = !isWithinWord(text, start) && !isWithinWord(text, start + words.size());
        if (areWhole) return true;
        start = text.find(words, start + 1);
    }
    return false;
}

// ---- Touching ----

bool takesTouches(Node* node) {
    auto* widget = dynamic_cast<Widget*>(node);
    return node->touchListener() || (widget && widget->isTouchEnabled());
}

// Adds the node and its descendants, as far as they take touches: first the node, then its children, front to back.
void collectTouchable(Node* node, std::vector<Node*>& touchable) {
    if (takesTouches(node)) touchable.push_back(node);
    for (auto child = node->children().rbegin(); child != node->children().rend(); ++child)
        collectTouchable(child->get(), touchable);
}

bool isClipped(Node* node, Vec2 point) {
    for (Node* above = node->parent(); above; above = above->parent())
        if (above->hides(point)) return true;
    return false;
}

// A touch listener without a size receives touches on the whole screen.
Rect touchAreaOf(Node* node) { return node->touchListener() && node->size().width == 0 ? screen() : areaOf(node); }

// Whether a touch that reaches these nodes acts on `node`. A node that takes no touches itself, such as a label on a
// button, is touched together with a node around it.
bool isTouched(const Node* node, bool isTouchable, const std::vector<Node*>& reached) {
    return std::ranges::any_of(
        reached, [&](const Node* other) { return other == node || (!isTouchable && isInside(node, other)); });
}

// A point at which a finger reaches the node. When there is none, `obstacle` says why.
std::optional<Vec2> findTouchPoint(Node* node, std::string& obstacle) {
    obstacle = whyHidden(node);
    for (Node* above = node; above; above = above->parent())
        if (above->isIgnoringTouches()) obstacle = "is on its way out";
    if (!obstacle.empty()) return {};
    std::vector<Node*> candidates;
    collectTouchable(node, candidates);
    const bool isTouchable = !candidates.empty();
    if (!isTouchable) candidates.push_back(node);

    obstacle = "is off the screen";
    for (Node* candidate : candidates) {
        const Rect area = touchAreaOf(candidate);
        // Tries the middle, then points towards each side: something may cover a part of the node.
        for (Vec2 share : {Vec2{0.5f, 0.5f}, {0.5f, 0.2f}, {0.5f, 0.8f}, {0.2f, 0.5f}, {0.8f, 0.5f}}) {
            const Vec2 point{area.x + area.width * share.x, area.y + area.height * share.y};
            if (!screen().contains(point) || isClipped(candidate, point)) continue;
            const std::vector<Node*> reached = nodesAt(point);
            if (isTouched(candidate, isTouchable, reached)) return point;
            obstacle = reached.empty() ? "takes no touches" : "is covered by " + describe(reached.back());
        }
    }
    auto* widget = dynamic_cast<Widget*>(node);
    if (widget && !widget->isEnabled()) obstacle = "is disabled";
    return {};
}

// The nodes with the target's path that show its words, front to back.
std::vector<Node*> findNodes(const Driver::Target& target) {
    auto nodes = findNodes(target.path);
    if (!target.words.empty()) std::erase_if(nodes, [&](Node* node) { return !hasWords(textOf(node), target.words); });
    std::ranges::reverse(nodes);
    return nodes;
}

// Why the player cannot see the node; "" when they see it.
std::string whyInvisible(Node* node) {
    const std::string reason = whyHidden(node);
    if (!reason.empty()) return reason;
    if (isTransparent(node)) return "is transparent";
    return areaOf(node).intersects(screen()) ? "" : "is off the screen";
}

}  // namespace

std::string sceneTitle() {
    Scene* scene = runningScene();
    if (!scene) return "none";
    while (typeid(*scene) == typeid(Scene) && scene->children().size() == 1) {
        auto* inner = dynamic_cast<Scene*>(scene->children().front().get());
        if (!inner) break;
        scene = inner;
    }
    return scene->title();
}

Rect areaOf(Node* node) { return node->toWorld().apply(Rect{0, 0, node->size().width, node->size().height}); }

Node* findVisible(const Driver::Target& target) {
    for (Node* node : findNodes(target))
        if (whyInvisible(node).empty()) return node;
    return nullptr;
}

Node* findInside(const Node* outer, const Driver::Target& target) {
    for (Node* node : findNodes(target))
        if (isInside(node, outer) && whyHidden(node).empty()) return node;
    return nullptr;
}

std::string whyInvisible(const Driver::Target& target) {
    std::string reason = "is missing";
    for (Node* node : findNodes(target.path)) {
        reason = whyInvisible(node);
        if (!reason.empty()) continue;
        std::string text = textOf(node);
        if (target.words.empty() || hasWords(text, target.words)) return "";
        std::ranges::replace(text, '\n', ' ');
        text.resize(text.find_last_not_of(' ') + 1);
        reason = "shows \"" + text + "\", not \"" + target.words + "\"";
    }
    return reason;
}

std::optional<Vec2> findTouchPoint(const Driver::Target& target, std::string& obstacle) {
    obstacle = target.words.empty() ? "is missing" : "with \"" + target.words + "\" is missing";
    for (Node* node : findNodes(target))
        if (auto place = findTouchPoint(node, obstacle)) return place;
    return {};
}

std::optional<Vec2> findTouchPoint(const Driver::Target& target) {
    std::string obstacle;
    return isInputEnabled() ? findTouchPoint(target, obstacle) : std::nullopt;
}

}  // namespace engine
