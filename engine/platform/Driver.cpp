#include "engine/platform/Driver.h"
#include "engine/base/ClassName.h"
#include "engine/base/Clock.h"
#include "engine/base/Frame.h"
#include "engine/base/Log.h"
#include "engine/draw/RenderTarget.h"
#include "engine/draw/View.h"
#include "engine/media/AudioOutput.h"
#include "engine/platform/Application.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Touch.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextField.h"
#include <algorithm>
#include <filesystem>
#include <optional>

namespace engine {

namespace {

constexpr float patience = 20;  // seconds of game time
constexpr float tapSeconds = 0.05f, swipeSeconds = 0.3f, holdSeconds = 1;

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

// The running scene's title. A plain scene that only wraps another takes the inner one's title.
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

// ---- Seeing ----

Rect areaOf(Node* node) { return node->toWorld().apply(Rect{0, 0, node->size().width, node->size().height}); }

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
        if (above->isDeaf()) obstacle = "is on its way out";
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

std::optional<Vec2> reach(const Driver::Target& target, std::string& obstacle) {
    obstacle = target.words.empty() ? "is missing" : "with \"" + target.words + "\" is missing";
    for (Node* node : nodesOf(target))
        if (auto place = reach(node, obstacle)) return place;
    return {};
}

// A point at which a finger can touch the target right now.
std::optional<Vec2> reach(const Driver::Target& target) {
    std::string obstacle;
    return isInputEnabled() ? reach(target, obstacle) : std::nullopt;
}

// Why the player cannot see the node; "" when it is visible.
std::string unseenBecause(Node* node) {
    std::string fault = hiddenBy(node);
    if (fault.empty() && isTransparent(node)) fault = "is transparent";
    if (fault.empty() && !areaOf(node).intersects(screen())) fault = "is off the screen";
    return fault;
}

Node* firstSeen(const Driver::Target& target) {
    for (Node* node : nodesOf(target))
        if (unseenBecause(node).empty()) return node;
    return nullptr;
}

Vec2 fromTop(Vec2 point) { return {point.x, viewSize().height - point.y}; }

}  // namespace

// ---- Time ----

void Driver::step() {
    engine::step(_frame);
    audio::hear(_frame);
    if (auto line = takeUnexpectedError(); !line.empty()) fail("the log says: " + line);
}

bool Driver::until(const std::function<bool()>& reached) {
    for (float waited = 0; _error.empty(); waited += _frame) {
        if (reached()) return true;
        if (waited >= patience) return false;
        step();
    }
    return false;
}

Driver& Driver::wait(double seconds) {
    for (double left = seconds; left > _frame / 2 && _error.empty(); left -= _frame) step();
    return *this;
}

void Driver::fail(const std::string& what) {
    if (!_error.empty()) return;
    _error = what + " (scene " + sceneTitle() + ")";
    if (onFailure && !_mayFail) onFailure(_error);
}

Driver& Driver::mayFail() {
    _mayFail = true;
    return *this;
}

// ---- Playing ----

void Driver::touch(const std::vector<Vec2>& way, float secondsPerLeg) {
    if (!until(isInputEnabled)) return fail("the game takes no touches");
    constexpr int finger = 0;
    feedTouch(finger, TouchPhase::Began, way.front());
    for (std::size_t leg = 1; leg < way.size(); ++leg) {
        const Vec2 from = way[leg - 1], to = way[leg];
        step();
        for (float passed = _frame; passed < secondsPerLeg; passed += _frame) {
            if (from != to) feedTouch(finger, TouchPhase::Moved, from + (to - from) * (passed / secondsPerLeg));
            step();
        }
        if (from != to) feedTouch(finger, TouchPhase::Moved, to);
    }
    feedTouch(finger, TouchPhase::Ended, way.back());
    step();
}

std::optional<Vec2> Driver::find(const Target& target) {
    std::optional<Vec2> place;
    std::string obstacle;
    if (until([&] { return (place = reach(target, obstacle)) && isInputEnabled(); })) return place;
    fail(target.path + " " + (obstacle.empty() ? "cannot be touched while the game takes no touches" : obstacle));
    return {};
}

Driver& Driver::notice(const Target& target) {
    constexpr double moment = 0.6;
    // The target may have been covered or removed since it was found.
    for (double waited = 0; waited < patience && find(target); waited += moment)
        if (wait(moment) && reach(target)) break;
    return *this;
}

Driver& Driver::tap(const std::string& path, const std::string& words) {
    if (auto place = find({path, words})) touch({*place, *place}, tapSeconds);
    return *this;
}

Driver& Driver::tap(float x, float y) { return drag({x, y}, {x, y}, tapSeconds); }

Driver& Driver::drag(Vec2 from, Vec2 to, float seconds) {
    touch({fromTop(from), fromTop(to)}, seconds);
    return *this;
}

Driver& Driver::hold(const Target& target) {
    if (auto place = find(target)) touch({*place, *place}, holdSeconds);
    return *this;
}

Driver& Driver::carry(const Target& from, const Target& to) {
    auto place = find(from);
    if (place && see(to.path, to.words)) touch({*place, *place, areaOf(firstSeen(to)).centre()}, holdSeconds);
    return *this;
}

Driver& Driver::swipe(const Target& target, Vec2 way) {
    if (auto place = find(target)) touch({*place, *place + way}, swipeSeconds);
    return *this;
}

Driver& Driver::rub(const Target& target) {
    constexpr Vec2 aside{100, 0};
    if (auto place = find(target)) touch({*place, *place + aside, *place - aside, *place}, swipeSeconds);
    return *this;
}

Driver& Driver::scroll(const std::string& list, const Target& target) {
    constexpr int mostDrags = 100;
    constexpr float part = 0.3f;  // the share of the list per drag, so that no row is skipped
    for (int drags = 0; drags < mostDrags && !reach(target); ++drags) {
        const auto place = find({list});
        if (!place) break;
        auto* view = dynamic_cast<ScrollView*>(firstSeen({list}));
        if (!view) {
            fail(list + " is no list");
            break;
        }
        const Rect area = areaOf(view);
        Vec2 way = view->axis() == Axis::Vertical ? Vec2{0, area.height * part} : Vec2{-area.width * part, 0};
        for (Node* node : nodesOf(target)) {
            if (!isInside(node, view) || !hiddenBy(node).empty()) continue;
            const Vec2 missing = area.centre() - areaOf(node).centre();
            if (missing.x * way.x + missing.y * way.y < 0) way = way * -1;
            break;
        }
        // The finger rests before it lets go, and so does the list.
        touch({*place, *place + way, *place + way}, swipeSeconds);
    }
    find(target);
    return *this;
}

Driver& Driver::type(const std::string& text) {
    std::function<bool(Node*)> isEditing = [&](Node* node) {
        auto* field = dynamic_cast<TextField*>(node);
        return node &&
               ((field && field->isEditing()) || std::any_of(node->children().begin(), node->children().end(),
                                                             [&](auto& child) { return isEditing(child.get()); }));
    };
    if (!until([&] { return isEditing(runningScene()); })) fail("no text field is being edited");
    if (!_error.empty()) return *this;
    TextField::type(text);
    step();
    return *this;
}

Driver& Driver::see(const std::string& path, const std::string& words) {
    std::string fault;
    bool seen = until([&] {
        fault = "is missing";
        for (Node* node : nodesOf(path)) {
            fault = unseenBecause(node);
            if (!fault.empty()) continue;
            std::string text = textOf(node);
            if (words.empty() || hasWords(text, words)) return true;
            std::replace(text.begin(), text.end(), '\n', ' ');
            fault = "shows \"" + text.substr(0, text.find_last_not_of(' ') + 1) + "\", not \"" + words + "\"";
        }
        return false;
    });
    if (!seen) fail(path + " " + fault);
    return *this;
}

bool Driver::shows(const Target& target) { return firstSeen(target); }
std::optional<Vec2> Driver::placeOf(const Target& target) { return reach(target); }

Driver& Driver::tapUntil(const std::string& goal, const std::vector<std::string>& paths) {
    constexpr double longest = 600, pause = 0.3;
    for (double waited = 0; _error.empty(); waited += pause) {
        if (firstSeen({goal})) break;
        if (waited > longest) fail(goal + " does not come");
        for (const std::string& path : paths) {
            auto place = reach(Target{path});
            if (!place) continue;
            touch({*place, *place}, tapSeconds);
            break;
        }
        wait(pause);
    }
    return *this;
}

Driver& Driver::scene(const std::string& title) {
    if (!until([&] { return sceneTitle() == title; })) fail("the scene " + title + " does not come");
    return *this;
}

Driver& Driver::picture(const std::string& file) {
    if (!_error.empty()) return *this;
    if (!takesPictures) {
        step();
        return *this;
    }
    std::optional<bool> saved;
    captureScreen(std::filesystem::absolute(file), [&](bool ok, const std::string&) { saved = ok; });
    until([&] { return saved.has_value(); });
    if (!saved.value_or(false)) fail("the picture " + file + " cannot be saved");
    return *this;
}

Driver& Driver::clock(double seconds) {
    if (_error.empty()) shiftDeviceTime(seconds);
    return *this;
}

Driver& Driver::background(double seconds) {
    if (!_error.empty()) return *this;
    leaveScreen();
    constexpr double longestHeard = 5;
    audio::hear(std::min(seconds, longestHeard));
    shiftDeviceTime(seconds);
    returnToScreen();
    step();
    return *this;
}

Driver& Driver::expect(const std::string& part) {
    expectError(part);
    return *this;
}

}  // namespace engine
