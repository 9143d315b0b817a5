#include "engine/platform/Driver.h"
#include "engine/base/Clock.h"
#include "engine/base/Frame.h"
#include "engine/base/Log.h"
#include "engine/draw/RenderTarget.h"
#include "engine/draw/View.h"
#include "engine/platform/Application.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Touch.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextField.h"
#include <algorithm>
#include <cxxabi.h>
#include <filesystem>
#include <iterator>
#include <optional>
#include <sstream>

namespace engine {

namespace {

constexpr float patience = 20;  // seconds of game time

// ---- Finding ----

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
        if (child->name() == name) collect(child.get(), rest, found);
        collect(child.get(), path, found);
    }
}

std::vector<Node*> nodesOf(const std::string& path) {
    std::vector<Node*> found;
    collect(runningScene(), path, found);
    return found;
}

bool isInside(const Node* node, const Node* outer) {
    while (node && node != outer) node = node->parent();
    return node;
}

std::string describe(Node* node) {
    if (!node->name().empty()) return node->name();
    char* readable = abi::__cxa_demangle(typeid(*node).name(), nullptr, nullptr, nullptr);
    std::string name = std::string("a nameless ") + readable;
    std::free(readable);
    while (node && node->name().empty()) node = node->parent();
    return node ? name + " in " + node->name() : name;
}

// A plain scene that only carries another goes by that one's title.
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

// Why nobody can see the node; "" when it shows.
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

// What stands on the node and inside it, a line for each text.
std::string textOf(Node* node) {
    if (!node->isVisible()) return "";
    std::string text;
    if (auto* label = dynamic_cast<Text*>(node)) text = label->text();
    if (auto* label = dynamic_cast<BitmapText*>(node)) text = label->text();
    if (auto* button = dynamic_cast<Button*>(node)) text = button->title();
    std::erase(text, '\n');
    if (!text.empty()) text += '\n';
    for (auto& child : node->children()) text += textOf(child.get());
    return text;
}

// So that "100" is not seen in "1000".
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

// What a finger may aim at: the node, else what takes touches inside it, front to back.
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

// A place where a finger reaches the node, or why there is none.
std::optional<Vec2> reach(Node* node, std::string& obstacle) {
    obstacle = hiddenBy(node);
    for (Node* above = node; above; above = above->parent())
        if (above->isDeaf()) obstacle = "is on its way out";
    if (!obstacle.empty()) return {};
    std::vector<Node*> aims;
    collectAims(node, aims);
    bool passive = aims.empty();  // a text on a button, a picture on the board: what it stands on takes the touch
    if (passive) aims.push_back(node);

    obstacle = "is off the screen";
    for (Node* aim : aims) {
        Rect area = areaOf(aim);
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

// The same for the front-most node of that path.
std::optional<Vec2> reach(const std::string& path, const std::string& words, std::string& obstacle) {
    obstacle = words.empty() ? "is missing" : "with \"" + words + "\" is missing";
    auto nodes = nodesOf(path);
    if (!words.empty()) std::erase_if(nodes, [&](Node* node) { return !hasWords(textOf(node), words); });
    for (auto node = nodes.rbegin(); node != nodes.rend(); ++node)
        if (auto place = reach(*node, obstacle)) return place;
    return {};
}

// Why nobody sees it; "" when it shows.
std::string unseenBecause(Node* node) {
    std::string fault = hiddenBy(node);
    if (fault.empty() && isTransparent(node)) fault = "is transparent";
    if (fault.empty() && !areaOf(node).intersects(screen())) fault = "is off the screen";
    return fault;
}

Vec2 fromTop(Vec2 point) { return {point.x, viewSize().height - point.y}; }

}  // namespace

// ---- Time ----

void Driver::step() {
    engine::step(_frame);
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

void Driver::touch(Vec2 from, Vec2 to, float seconds) {
    if (!until(isInputEnabled)) return fail("the game takes no touches");
    constexpr int finger = 0;
    feedTouch(finger, TouchPhase::Began, from);
    step();
    for (float passed = _frame; passed < seconds; passed += _frame) {
        if (from != to) feedTouch(finger, TouchPhase::Moved, from + (to - from) * (passed / seconds));
        step();
    }
    if (from != to) feedTouch(finger, TouchPhase::Moved, to);
    feedTouch(finger, TouchPhase::Ended, to);
    step();
}

Driver& Driver::tap(const std::string& path, const std::string& words) {
    std::optional<Vec2> place;
    std::string obstacle;
    bool reachable = until([&] { return (place = reach(path, words, obstacle)) && isInputEnabled(); });
    if (reachable)
        touch(*place, *place, 0.05f);
    else
        fail(path + " " + (obstacle.empty() ? "cannot be touched while the game takes no touches" : obstacle));
    return *this;
}

Driver& Driver::tap(float x, float y) {
    touch(fromTop({x, y}), fromTop({x, y}), 0.05f);
    return *this;
}

Driver& Driver::drag(Vec2 from, Vec2 to, float seconds) {
    touch(fromTop(from), fromTop(to), seconds);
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

Driver& Driver::tapUntil(const std::string& goal, const std::vector<std::string>& paths) {
    constexpr double longest = 600, pause = 0.3;
    for (double waited = 0; _error.empty(); waited += pause) {
        if (std::ranges::any_of(nodesOf(goal), [](Node* node) { return unseenBecause(node).empty(); })) break;
        if (waited > longest) fail(goal + " does not come");
        for (const std::string& path : paths) {
            std::string obstacle;
            auto place = isInputEnabled() ? reach(path, "", obstacle) : std::nullopt;
            if (!place) continue;
            touch(*place, *place, 0.05f);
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
    shiftDeviceTime(seconds);
    returnToScreen();
    step();
    return *this;
}

Driver& Driver::expect(const std::string& part) {
    expectError(part);
    return *this;
}

// ---- Scripts ----

namespace {

struct Line {
    std::string text;             // all that follows the command
    std::vector<double> numbers;  // the same, when it is nothing but numbers

    // A text that is a path, and perhaps words after it.
    std::string path() const { return text.substr(0, text.find(' ')); }
    std::string words() const { return text.substr(std::min(path().size() + 1, text.size())); }
    Vec2 point(std::size_t at) const { return {static_cast<float>(numbers[at]), static_cast<float>(numbers[at + 1])}; }
};

struct Command {
    std::string_view name;
    std::size_t numbers;  // that it takes; 0: a text
    void (*play)(Driver& driver, const Line& line);
};

constexpr Command commands[] = {
    {"wait", 1, [](Driver& driver, const Line& line) { driver.wait(line.numbers[0]); }},
    {"tap", 2, [](Driver& driver, const Line& line) { driver.tap(line.point(0).x, line.point(0).y); }},
    {"tap", 0, [](Driver& driver, const Line& line) { driver.tap(line.path(), line.words()); }},
    {"drag", 4, [](Driver& driver, const Line& line) { driver.drag(line.point(0), line.point(2)); }},
    {"hold", 2, [](Driver& driver, const Line& line) { driver.drag(line.point(0), line.point(0), 1); }},
    {"type", 0, [](Driver& driver, const Line& line) { driver.type(line.text); }},
    {"see", 0, [](Driver& driver, const Line& line) { driver.see(line.path(), line.words()); }},
    {"until", 0,
     [](Driver& driver, const Line& line) {
         std::istringstream paths(line.text);
         std::string goal;
         paths >> goal;
         driver.tapUntil(goal, {std::istream_iterator<std::string>(paths), {}});
     }},
    {"scene", 0, [](Driver& driver, const Line& line) { driver.scene(line.text); }},
    {"picture", 0, [](Driver& driver, const Line& line) { driver.picture(line.text); }},
    {"clock", 1, [](Driver& driver, const Line& line) { driver.clock(line.numbers[0]); }},
    {"background", 1, [](Driver& driver, const Line& line) { driver.background(line.numbers[0]); }},
    {"expect", 0, [](Driver& driver, const Line& line) { driver.expect(line.text); }},
};

}  // namespace

bool Driver::run(const std::string& text) {
    std::istringstream words(text);
    std::string name;
    Line line;
    words >> name >> std::ws;
    std::getline(words, line.text);
    std::istringstream values(line.text);
    for (double number; values >> number;) line.numbers.push_back(number);
    if (!values.eof()) line.numbers.clear();

    auto command = std::find_if(std::begin(commands), std::end(commands), [&](const Command& command) {
        return command.name == name && (command.numbers ? command.numbers == line.numbers.size() : !line.text.empty());
    });
    if (command != std::end(commands))
        command->play(*this, line);
    else
        fail("no such command");
    return _error.empty();
}

}  // namespace engine
