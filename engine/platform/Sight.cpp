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

// Outside all namespaces, the mangled name of a class is its length and the name itself.
bool isCalled(const Node& node, std::string_view name) {
    std::string_view type = typeid(node).name();
    return node.name() == name || type.substr(type.find_first_not_of("0123456789")) == name;
}

// Every node that the path may mean, back to front.
void collect(Node* root, std::string_view path, std::vector<Node*>& found) {
    if (!root) return;
    if (path.empty()) return found.push_back(root);
    bool anywhere = path.starts_with("//");
    std::string_view rest = path.substr(anywhere ? 2 : path.front() == '/' ? 1 : 0);
    std::string name(rest.substr(0, rest.find('/')));
    rest.remove_prefix(name.size());
    if (!anywhere) return collect(root->child(name), rest, found);
    for (auto& child : root->children()) {
        if (isCalled(*child, name)) collect(child.get(), rest, found);
        collect(child.get(), path, found);
    }
}

std::vector<Node*> nodesOf(const std::string& path) {
    std::vector<Node*> found;
    Scene* scene = runningScene();
    if (scene && path.starts_with("//") && isCalled(*scene, path.substr(2))) return {scene};
    collect(scene, path, found);
    return found;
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

// Why the node is not visible; "" when it is.
std::string hiddenBy(Node* node) {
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

// Matches whole words only, so that "100" is not found in "1000".
bool hasWords(const std::string& text, const std::string& words) {
    auto joined = [&](std::size_t at) {
        auto isLetter = [&](std::size_t i) {
            return i < text.size() && std::isalnum(static_cast<unsigned char>(text[i]));
        };
        return at > 0 && isLetter(at - 1) && isLetter(at);
    };
    for (auto at = text.find(words); at != text.npos; at = text.find(words, at + 1))
        if (!joined(at) && !joined(at + words.size())) return true;
    return false;
}

// ---- Touching ----

bool takesTouches(Node* node) {
    auto* widget = dynamic_cast<Widget*>(node);
    return node->touchListener() || (widget && widget->isTouchEnabled());
}

// Collects the touch targets: the node itself if it takes touches, else such descendants, front to back.
void collectAims(Node* node, std::vector<Node*>& aims) {
    if (takesTouches(node)) aims.push_back(node);
    for (auto child = node->children().rbegin(); child != node->children().rend(); ++child)
        collectAims(child->get(), aims);
}

bool isClipped(Node* node, Vec2 point) {
    for (Node* above = node->parent(); above; above = above->parent())
        if (above->hides(point)) return true;
    return false;
}

// A touch listener without a size receives touches on the whole screen.
Rect touchAreaOf(Node* node) { return node->touchListener() && node->size().width == 0 ? screen() : areaOf(node); }

// A point at which a finger reaches the node. When there is none, `obstacle` says why.
std::optional<Vec2> reach(Node* node, std::string& obstacle) {
    obstacle = hiddenBy(node);
    for (Node* above = node; above; above = above->parent())
        if (above->isIgnoringTouches()) obstacle = "is on its way out";
    if (!obstacle.empty()) return {};
    std::vector<Node*> aims;
    collectAims(node, aims);
    bool passive = aims.empty();  // e.g. a label on a button: the node behind takes the touch
    if (passive) aims.push_back(node);

    obstacle = "is off the screen";
    for (Node* aim : aims) {
        Rect area = touchAreaOf(aim);
        for (Vec2 part : {Vec2{0.5f, 0.5f}, {0.5f, 0.2f}, {0.5f, 0.8f}, {0.2f, 0.5f}, {0.8f, 0.5f}}) {
            Vec2 point{area.x + area.width * part.x, area.y + area.height * part.y};
            if (!screen().contains(point) || isClipped(aim, point)) continue;
            std::vector<Node*> reached = nodesAt(point);
            for (Node* taker : reached)
                if (taker == aim || (passive && isInside(node, taker))) return point;
            obstacle = reached.empty() ? "takes no touches" : "is covered by " + describe(reached.back());
        }
    }
    auto* widget = dynamic_cast<Widget*>(node);
    if (widget && !widget->isEnabled()) obstacle = "is disabled";
    return {};
}

// Front to back.
std::vector<Node*> nodesOf(const Driver::Target& target) {
    auto nodes = nodesOf(target.path);
    if (!target.words.empty()) std::erase_if(nodes, [&](Node* node) { return !hasWords(textOf(node), target.words); });
    std::ranges::reverse(nodes);
    return nodes;
}

// Why the player cannot see the node; "" when it is visible.
std::string unseenBecause(Node* node) {
    std::string fault = hiddenBy(node);
    if (fault.empty() && isTransparent(node)) fault = "is transparent";
    if (fault.empty() && !areaOf(node).intersects(screen())) fault = "is off the screen";
    return fault;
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

Node* firstSeen(const Driver::Target& target) {
    for (Node* node : nodesOf(target))
        if (unseenBecause(node).empty()) return node;
    return nullptr;
}

Node* firstWithin(const Node* outer, const Driver::Target& target) {
    for (Node* node : nodesOf(target))
        if (isInside(node, outer) && hiddenBy(node).empty()) return node;
    return nullptr;
}

std::string unseenBecause(const Driver::Target& target) {
    std::string fault = "is missing";
    for (Node* node : nodesOf(target.path)) {
        fault = unseenBecause(node);
        if (!fault.empty()) continue;
        std::string text = textOf(node);
        if (target.words.empty() || hasWords(text, target.words)) return "";
        std::replace(text.begin(), text.end(), '\n', ' ');
        fault = "shows \"" + text.substr(0, text.find_last_not_of(' ') + 1) + "\", not \"" + target.words + "\"";
    }
    return fault;
}

std::optional<Vec2> reach(const Driver::Target& target, std::string& obstacle) {
    obstacle = target.words.empty() ? "is missing" : "with \"" + target.words + "\" is missing";
    for (Node* node : nodesOf(target))
        if (auto place = reach(node, obstacle)) return place;
    return {};
}

std::optional<Vec2> reach(const Driver::Target& target) {
    std::string obstacle;
    return isInputEnabled() ? reach(target, obstacle) : std::nullopt;
}

}  // namespace engine
