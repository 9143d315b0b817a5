#include "engine/platform/Sight.h"
#include "engine/base/ClassName.h"
#include "engine/draw/View.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Touch.h"
#include "engine/ui/Text.h"
#include "engine/ui/Widget.h"
#include <algorithm>
#include <array>

namespace engine {

namespace {

// ---- Finding ----

// Whether `name` is the name of the node or of its class.
bool isCalled(const Node& node, std::string_view name) {
    if (node.name() == name) return true;
    const std::string_view lengthAndName = typeid(node).name();  // for example "8CSMenuUI"
    return lengthAndName.substr(lengthAndName.find_first_not_of("0123456789")) == name;
}

// Adds all nodes with this path below `root`, back to front. After "//", a name can be that of any descendant;
// otherwise it has to be that of a child.
void collectNodes(Node* root, std::string_view path, std::vector<Node*>& nodes) {
    if (!root) return;
    if (path.empty()) {
        nodes.push_back(root);
        return;
    }
    const bool isAnywhereBelow = path.starts_with("//");
    std::size_t nameStart = path.starts_with('/') ? 1 : 0;
    if (isAnywhereBelow) nameStart = 2;
    const std::size_t nameEnd = std::min(path.find('/', nameStart), path.size());
    const std::string name(path.substr(nameStart, nameEnd - nameStart));
    const std::string_view rest = path.substr(nameEnd);  // the path from the node with this name to the wanted node
    if (!isAnywhereBelow) {
        collectNodes(root->child(name), rest, nodes);
        return;
    }
    for (auto& child : root->children()) {
        if (isCalled(*child, name)) collectNodes(child.get(), rest, nodes);
        collectNodes(child.get(), path, nodes);  // there may be more nodes with this name farther below
    }
}

// Returns all nodes with this path, back to front. A path of "//" and a single name may also mean the running scene
// itself.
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

// Returns the node's name. If it has none, returns its class, and the name of the nearest node around it.
std::string describe(Node* node) {
    if (!node->name().empty()) return node->name();
    const std::string name = "a nameless " + className(typeid(*node).name());
    while (node && node->name().empty()) node = node->parent();
    return node ? name + " in " + node->name() : name;
}

// ---- Seeing ----

Rect screen() { return {0, 0, viewSize().width, viewSize().height}; }

// Returns "is hidden" if setVisible(false) was called for the node. If it was called for a node around it, also names
// this node. Otherwise returns "".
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

// Returns all visible texts in the node, each in a line of its own.
std::string textOf(Node* node) {
    if (!node->isVisible()) return "";
    std::string text;
    if (auto* label = dynamic_cast<Text*>(node)) text = label->text();
    if (auto* label = dynamic_cast<BitmapText*>(node)) text = label->text();
    std::erase(text, '\n');  // a text of several lines has to become one line
    if (!text.empty()) text += '\n';
    for (auto& child : node->children()) text += textOf(child.get());
    return text;
}

// Whether there is a letter or digit both before and after this position of the text.
bool isWithinWord(const std::string& text, std::size_t position) {
    if (position == 0 || position >= text.size()) return false;
    auto isLetter = [](unsigned char byte) { return std::isalnum(byte) != 0; };
    return isLetter(text[position - 1]) && isLetter(text[position]);
}

// Whether the text contains these words. They have to be whole: "1000" does not contain "100".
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

// Adds the node and its descendants, as far as they react to touches: first the node, then its children, front to back.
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

// Returns the area in which a touch reaches the node. A node that has a touch listener but no size gets touches on the
// whole screen.
Rect touchAreaOf(Node* node) {
    const bool isWholeScreen = node->touchListener() && node->size().width == 0;
    return isWholeScreen ? screen() : areaOf(node);
}

// Whether a touch that reaches these nodes touches `node`. If the node itself does not react to touches, such as a text
// on a button, it is enough that the touch reaches a node around it.
bool isTouched(const Node* node, bool isTouchable, const std::vector<Node*>& reached) {
    return std::ranges::any_of(
        reached, [&](const Node* other) { return other == node || (!isTouchable && isInside(node, other)); });
}

// Returns the middle of the area, and a point near each of its sides, since something may cover a part of the area.
std::array<Vec2, 5> pointsToTry(const Rect& area) {
    auto at = [&area](float x, float y) { return Vec2{area.x + area.width * x, area.y + area.height * y}; };
    return {at(0.5f, 0.5f), at(0.5f, 0.2f), at(0.5f, 0.8f), at(0.2f, 0.5f), at(0.8f, 0.5f)};
}

// Returns a point at which a finger reaches the node, or one of its descendants that react to touches. If there is no
// such point, sets `obstacle` to the reason.
std::optional<Vec2> findTouchPoint(Node* node, std::string& obstacle) {
    obstacle = whyHidden(node);
    for (Node* above = node; above; above = above->parent())
        if (above->isIgnoringTouches()) obstacle = "is on its way out";
    if (!obstacle.empty()) return {};
    std::vector<Node*> candidates;
    collectTouchable(node, candidates);
    const bool isTouchable = !candidates.empty();
    if (!isTouchable) candidates.push_back(node);  // such as a text on a button: it is enough to reach the button

    obstacle = "is off the screen";
    for (Node* candidate : candidates)
        for (Vec2 point : pointsToTry(touchAreaOf(candidate))) {
            const bool isOnScreen = screen().contains(point) && !isClipped(candidate, point);
            if (!isOnScreen) continue;
            const std::vector<Node*> reached = nodesAt(point);
            if (isTouched(candidate, isTouchable, reached)) return point;
            obstacle = reached.empty() ? "takes no touches" : "is covered by " + describe(reached.back());
        }
    auto* widget = dynamic_cast<Widget*>(node);
    if (widget && !widget->isEnabled()) obstacle = "is disabled";
    return {};
}

// Returns the nodes with the target's path that show its words, front to back.
std::vector<Node*> findNodes(const Driver::Target& target) {
    auto nodes = findNodes(target.path);
    if (!target.words.empty()) std::erase_if(nodes, [&](Node* node) { return !hasWords(textOf(node), target.words); });
    std::ranges::reverse(nodes);
    return nodes;
}

// Returns why the player cannot see the node; "" if the node is visible.
std::string whyInvisible(Node* node) {
    const std::string reason = whyHidden(node);
    if (!reason.empty()) return reason;
    if (isTransparent(node)) return "is transparent";
    return areaOf(node).intersects(screen()) ? "" : "is off the screen";
}

}  // namespace

// Returns the title of the running scene, or "none".
std::string sceneTitle() {
    Scene* scene = runningScene();
    if (!scene) return "none";
    // The game may wrap a scene in another scene that has no name and no class of its own.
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

// Returns "" if a node with the target's path is visible and has the words. Otherwise returns what is wrong with the
// last node of this path.
std::string whyInvisible(const Driver::Target& target) {
    std::string reason = "is missing";
    for (Node* node : findNodes(target.path)) {
        reason = whyInvisible(node);
        if (!reason.empty()) continue;
        std::string text = textOf(node);
        if (target.words.empty() || hasWords(text, target.words)) return "";
        std::ranges::replace(text, '\n', ' ');
        text.resize(text.find_last_not_of(' ') + 1);  // removes the spaces at the end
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
