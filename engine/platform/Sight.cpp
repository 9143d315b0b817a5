#include "engine/platform/Sight.h"
#include "engine/base/ClassName.h"
#include "engine/draw/View.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Touch.h"
#include "engine/ui/Text.h"
#include "engine/ui/Widget.h"
#include <algorithm>
#include <array>
#include <span>

namespace engine {

namespace {

// ---- Finding ----

bool isCalled(const Node& node, std::string_view name) {
    if (node.name() == name) return true;
    const std::string_view lengthAndName = typeid(node).name();  // such as "8CSMenuUI"
    return lengthAndName.substr(lengthAndName.find_first_not_of("0123456789")) == name;
}

struct PathStep {
    bool isAnywhereBelow;  // after "//": any descendant, not only a child
    std::string name;
};

// "//list/row" becomes "//list" and "/row".
std::vector<PathStep> stepsOf(std::string_view path) {
    std::vector<PathStep> steps;
    while (!path.empty()) {
        const bool isAnywhereBelow = path.starts_with("//");
        const std::size_t nameStart = std::min(path.find_first_not_of('/'), path.size());
        const std::size_t nameEnd = std::min(path.find('/', nameStart), path.size());
        steps.push_back({isAnywhereBelow, std::string(path.substr(nameStart, nameEnd - nameStart))});
        path.remove_prefix(nameEnd);
    }
    return steps;
}

// A script names a node by a path such as "//list/row": a row directly in a list, which may be anywhere on the screen.
// This follows the `steps` of a path from `start` on, and collects all nodes at its end, from back to front. A node
// comes several times if several ways lead to it. With a row inside another row, "//row//text" finds the text of the
// inner row twice: once from each row.
void collectNodes(Node* start, std::span<const PathStep> steps, std::vector<Node*>& nodes) {
    if (steps.empty()) {  // the path ends at this node
        nodes.push_back(start);
        return;
    }
    const PathStep& step = steps.front();
    const std::span<const PathStep> laterSteps = steps.subspan(1);
    if (!step.isAnywhereBelow) {  // "/row": only a child of `start`
        Node* child = start->child(step.name);
        if (child) collectNodes(child, laterSteps, nodes);
        return;
    }
    for (auto& child : start->children()) {  // "//row": a node anywhere below `start`
        if (isCalled(*child, step.name)) collectNodes(child.get(), laterSteps, nodes);
        collectNodes(child.get(), steps, nodes);  // more nodes of that name may be farther below
    }
}

// Finds the nodes that a script names by a path such as "//list/row", from back to front. They are inside the running
// scene. Only a path such as "//TitleScene", with the scene's own name, means the scene itself.
std::vector<Node*> findNodes(const std::string& path) {
    Scene* scene = runningScene();
    if (!scene) return {};
    const bool isScene = path.starts_with("//") && isCalled(*scene, path.substr(2));
    if (isScene) return {scene};
    std::vector<Node*> nodes;
    collectNodes(scene, stepsOf(path), nodes);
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

// All visible texts in the node, one a line.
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

bool isWithinWord(const std::string& text, std::size_t position) {
    if (position == 0 || position >= text.size()) return false;
    auto isLetter = [](unsigned char byte) { return std::isalnum(byte) != 0; };
    return isLetter(text[position - 1]) && isLetter(text[position]);
}

// The words have to be whole: "1000" does not contain "100".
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

// Front to back, but the node itself first.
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

Rect touchAreaOf(Node* node) {
    const bool isWholeScreen = node->touchListener() && node->size().width == 0;
    return isWholeScreen ? screen() : areaOf(node);
}

bool isTouched(Node* node, const std::vector<Node*>& reached) {
    if (takesTouches(node)) return std::ranges::find(reached, node) != reached.end();
    // The node may be a text on a button: then it is enough to reach the button.
    return std::ranges::any_of(reached, [node](const Node* other) { return isInside(node, other); });
}

// Several, since something may cover a part of the area.
std::array<Vec2, 5> pointsToTry(const Rect& area) {
    auto at = [&area](float x, float y) { return Vec2{area.x + area.width * x, area.y + area.height * y}; };
    return {at(0.5f, 0.5f), at(0.5f, 0.2f), at(0.5f, 0.8f), at(0.2f, 0.5f), at(0.8f, 0.5f)};
}

// Where a finger may touch the node, unless something covers the point.
struct Spot {
    Node* node;
    Vec2 point;
};

// Where to try whether a finger reaches the node. If the node or some of its descendants react to touches, returns only
// spots on these.
std::vector<Spot> spotsInView(Node* node) {
    std::vector<Node*> touchable;
    collectTouchable(node, touchable);
    if (touchable.empty()) touchable.push_back(node);
    std::vector<Spot> spots;
    for (Node* part : touchable)
        for (Vec2 point : pointsToTry(touchAreaOf(part)))
            if (screen().contains(point) && !isClipped(part, point)) spots.push_back({part, point});
    return spots;
}

// A node that is about to disappear ignores touches, with all nodes in it.
bool isOnItsWayOut(Node* node) {
    for (; node; node = node->parent())
        if (node->isIgnoringTouches()) return true;
    return false;
}

std::optional<Vec2> findTouchPoint(Node* node) {
    if (isOnItsWayOut(node) || !whyHidden(node).empty()) return {};
    for (const Spot& spot : spotsInView(node))
        if (isTouched(spot.node, nodesAt(spot.point))) return spot.point;
    return {};
}

// Says why a script cannot tap the node, such as "is off the screen". findTouchPoint() has found no point before.
std::string whyUntouchable(Node* node) {
    if (isOnItsWayOut(node)) return "is on its way out";
    const std::string hidden = whyHidden(node);
    if (!hidden.empty()) return hidden;
    auto* widget = dynamic_cast<Widget*>(node);
    if (widget && !widget->isEnabled()) return "is disabled";
    const std::vector<Spot> spots = spotsInView(node);  // where a finger would reach the node if nothing covered it
    if (spots.empty()) return "is off the screen";
    const Vec2 point = spots.back().point;  // any spot would do: a finger reaches the node at none of them
    const std::vector<Node*> reached = nodesAt(point);
    if (reached.empty()) return "takes no touches";
    Node* cover = reached.back();  // nodesAt() goes from front to back, up to the node that swallows the touch
    return "is covered by " + describe(cover);
}

// Front to back.
std::vector<Node*> findNodes(const Driver::Target& target) {
    auto nodes = findNodes(target.path);
    if (!target.words.empty()) std::erase_if(nodes, [&](Node* node) { return !hasWords(textOf(node), target.words); });
    std::ranges::reverse(nodes);
    return nodes;
}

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
    // The game may wrap a scene in another one without a name or a class of its own.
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

std::string whyNotShown(const Driver::Target& target) {
    const std::vector<Node*> nodes = findNodes(target.path);
    if (nodes.empty()) return "is missing";
    // The front-most one. Since findVisible() has not returned it, it is hidden or has other words.
    Node* node = nodes.back();
    const std::string invisible = whyInvisible(node);
    if (!invisible.empty()) return invisible;
    std::string text = textOf(node);
    std::ranges::replace(text, '\n', ' ');
    text.resize(text.find_last_not_of(' ') + 1);
    return "shows \"" + text + "\", not \"" + target.words + "\"";
}

std::optional<Vec2> findTouchPoint(const Driver::Target& target) {
    if (!isInputEnabled()) return {};
    for (Node* node : findNodes(target))
        if (auto point = findTouchPoint(node)) return point;
    return {};
}

std::string whyUntouchable(const Driver::Target& target) {
    const std::vector<Node*> nodes = findNodes(target);
    if (nodes.empty()) return target.words.empty() ? "is missing" : "with \"" + target.words + "\" is missing";
    if (!isInputEnabled()) return "cannot be touched while the game takes no touches";
    return whyUntouchable(nodes.front());
}

}  // namespace engine
