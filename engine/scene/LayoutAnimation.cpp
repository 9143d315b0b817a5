#include "engine/scene/LayoutAnimation.h"
#include "engine/base/Log.h"
#include "engine/scene/Action.h"
#include "engine/scene/LayoutElement.h"
#include "engine/scene/LayoutValues.h"
#include <algorithm>
#include <ranges>
#include <set>

namespace engine {

namespace {

// Goes a little beyond 1, and comes back.
float backOut(float progress) {
    constexpr float overshoot = 1.70158f;
    float rest = progress - 1;
    return 1 + rest * rest * ((overshoot + 1) * rest + overshoot);
}

struct Easing {
    std::string_view name;
    float (*curve)(float);
};
constexpr Easing easings[] = {
    {"step", [](float) { return 0.f; }},
    {"in", [](float t) { return t * t; }},
    {"out", [](float t) { return t * (2 - t); }},
    {"inout", [](float t) { return t * t * (3 - 2 * t); }},
    {"back", backOut},
};

bool readFrame(std::string_view text, int& frame) {
    constexpr int maxFrame = 1000000;
    return readNext(text, frame) && frame >= 0 && frame <= maxFrame && isBlank(text);
}

std::optional<Track::Key> readInterpolatedKey(const InterpolatedAttribute& attribute, std::string_view value) {
    Track::Key key;
    std::string_view rest = value;
    const bool isRead = attribute.read(rest, key.numbers);  // also removes the numbers from `rest`
    if (!isRead || !isBlank(rest)) return {};
    return key;
}

std::optional<Track::Key> readSteppedKey(std::string_view elementName, std::string_view attribute,
                                         std::string_view value) {
    Track::Key key;
    key.set = readSetting(elementName, attribute, value);
    if (!key.set) return {};
    return key;
}

// Adds the attribute's value in this frame. False if it is invalid.
bool addKey(Track& track, std::string_view elementName, std::string_view attribute, int frame, std::string value) {
    const bool isOutOfOrder = !track.keys.empty() && frame <= track.keys.back().frame;
    if (isOutOfOrder) return false;
    std::ranges::replace(value, ',', ' ');  // a key has "320,568" instead of "320 568", as spaces separate the keys
    // Only some attributes, such as a position, are interpolated: they change smoothly until the next key. A picture,
    // for example, changes at once.
    std::optional<Track::Key> key = track.interpolated ? readInterpolatedKey(*track.interpolated, value)
                                                       : readSteppedKey(elementName, attribute, value);
    if (!key) return false;
    key->frame = frame;
    track.keys.push_back(std::move(*key));
    return true;
}

// "12:1.1" means 1.1 in frame 12.
bool readKey(Track& track, std::string_view elementName, std::string_view attribute, std::string_view word) {
    const std::size_t colon = word.find(':');
    if (colon == word.npos) return false;
    const std::string_view frameText = word.substr(0, colon), value = word.substr(colon + 1);
    int frame = 0;
    return readFrame(frameText, frame) && addKey(track, elementName, attribute, frame, std::string(value));
}

// "0:0 out 12:1.1 18:1" means 0 in frame 0, 1.1 in frame 12, with the easing "out" between them, and 1 in frame 18.
bool readKeys(Track& track, std::string_view elementName, std::string_view attribute, std::string_view text) {
    const bool isSingleValue = text.find(':') == text.npos;  // a value without "FRAME:" holds for the whole animation
    if (isSingleValue) return addKey(track, elementName, attribute, /*frame=*/0, std::string(text));
    for (std::string_view word : splitWords(text)) {
        auto easing = std::ranges::find(easings, word, &Easing::name);
        const bool isEasing = easing != std::end(easings);
        if (isEasing) {
            if (track.keys.empty()) return false;
            track.keys.back().ease = easing->curve;
        } else if (!readKey(track, elementName, attribute, word)) {
            return false;
        }
    }
    return true;
}

class AnimationReader {
public:
    explicit AnimationReader(const LayoutElement& root) : _root(root) {
        for (auto& element : root.children) {
            if (!element.isAnimation()) continue;
            for (std::string_view name : splitWords(element["show"]))
                if (!findNode(element, name).empty()) _switchedNodes.insert(name);
        }
    }

    // Each animation follows the one before, unless its attribute "from" names a frame.
    std::vector<Animation> readAll() const {
        std::vector<Animation> animations;
        int firstFrame = 0;
        for (auto& element : _root.children) {
            if (!element.isAnimation()) continue;
            if (std::ranges::count(animations, element["name"], &Animation::name) > 0)
                logError("%s: there is an animation \"%s\" already", element.location.c_str(), element["name"].c_str());
            animations.push_back(read(element, firstFrame));
            firstFrame = animations.back().frames.last + 1;
        }
        return animations;
    }

private:
    Animation read(const LayoutElement& element, int firstFrame) const {
        Animation animation{element["name"], /*frames=*/{}, /*tracks=*/{}};
        int length = 0;
        for (auto& [attribute, value] : element.attributes) {
            bool isRead = true;
            if (attribute == "show")
                readShow(animation, element, value);
            else if (attribute == "frames")
                isRead = readFrame(value, length);
            else if (attribute == "from")
                isRead = readFrame(value, firstFrame);
            else
                isRead = attribute == "name";
            if (!isRead)
                logError("%s: an animation has no %s=\"%s\"", element.location.c_str(), attribute.c_str(),
                         value.c_str());
        }
        for (auto& move : element.children)
            for (auto& [attribute, value] : move.attributes)
                if (attribute != "node") readTrack(animation, move, move["node"], attribute, value);
        // An animation lasts at least until its last key, even if its attribute "frames" is lower or missing.
        for (auto& track : animation.tracks) length = std::max(length, track.keys.back().frame);
        animation.frames = {firstFrame, firstFrame + length};
        return animation;
    }

    void readShow(Animation& animation, const LayoutElement& element, std::string_view names) const {
        const std::vector<std::string_view> shown = splitWords(names);
        for (std::string_view name : _switchedNodes) {
            const bool isShown = std::ranges::find(shown, name) != shown.end();
            readTrack(animation, element, name, "visible", isShown ? "yes" : "no");
        }
    }

    void readTrack(Animation& animation, const LayoutElement& element, std::string_view node,
                   const std::string& attribute, const std::string& value) const {
        auto elements = findNode(element, node);
        if (elements.empty()) return;  // findNode() has logged the error
        const std::string& elementName = elements.back()->elementName;
        if (!findNodeFactory(elementName)) return;  // the error was logged when the nodes were read
        Track track{pathOf(elements), findInterpolated(attribute), {}};
        if (readKeys(track, elementName, attribute, value))
            animation.tracks.push_back(std::move(track));
        else
            logError("%s: \"%s\" is no value for %s", element.location.c_str(), value.c_str(), attribute.c_str());
    }

    // The node's ancestors without the root, and then the node itself. Empty, with an error, if there is no such node.
    std::vector<const LayoutElement*> findNode(const LayoutElement& referrer, std::string_view node) const {
        auto elements = findPathTo(_root, node);
        if (elements.empty())
            logError("%s: there is no node \"%s\"", referrer.location.c_str(), std::string(node).c_str());
        return elements;
    }

    std::vector<Track::PathPart> pathOf(const std::vector<const LayoutElement*>& elements) const {
        std::vector<Track::PathPart> path;
        const LayoutElement* parent = &_root;
        for (const LayoutElement* element : elements) {
            Track::PathPart part{(*element)["name"]};
            for (const LayoutElement* before = parent->children.data(); before != element; ++before)
                if (!before->isAnimation() && (*before)["name"] == part.name) ++part.ordinal;
            path.push_back(std::move(part));
            parent = element;
        }
        return path;
    }

    const LayoutElement& _root;
    std::set<std::string_view> _switchedNodes;  // all that any animation names in its attribute "show"
};

// Finds a child that an animation moves. Several may have the same name: `part.ordinal` counts these from 0 on.
Node* findChild(Node* parent, const Track::PathPart& part) {
    Node* first = parent->child(part.name);
    if (!first || part.ordinal == 0) return first;
    const Node* directParent = first->parent();  // not always `parent`: a list keeps its items in an inner node
    int ordinal = 0;
    for (auto& sibling : directParent->children()) {
        if (sibling->name() != part.name) continue;
        if (ordinal == part.ordinal) return sibling;
        ++ordinal;
    }
    return first;  // the game has removed children of this name, and fewer are left than the layout had
}

InterpolatedAttribute::Numbers interpolate(const Track::Key& from, const Track::Key& to, double frame) {
    auto progress = static_cast<float>((frame - from.frame) / (to.frame - from.frame));
    if (from.ease) progress = from.ease(progress);
    InterpolatedAttribute::Numbers numbers = from.numbers;
    for (std::size_t i = 0; i < numbers.size(); ++i) numbers[i] += (to.numbers[i] - numbers[i]) * progress;
    return numbers;
}

bool staysTransparent(const Track& track, std::size_t key) {
    static const InterpolatedAttribute* const opacity = findInterpolated("opacity");
    auto isTransparent = [](const Track::Key& key) { return key.numbers[0] == 0; };
    return track.interpolated == opacity && std::ranges::all_of(track.keys | std::views::drop(key), isTransparent);
}

}  // namespace

std::vector<Animation> readAnimations(const LayoutElement& root) { return AnimationReader(root).readAll(); }

// The node that the animation changes, such as a button that flies in.
Node* Track::findNode(Node* root) const {
    Node* node = root;
    for (const PathPart& part : path) {
        node = findChild(node, part);
        if (!node) return nullptr;
    }
    return node;
}

std::size_t Track::keyAt(double frame) const {
    std::size_t key = 0;
    while (key + 1 < keys.size() && keys[key + 1].frame <= frame) ++key;
    return key;
}

void Track::applyInterpolated(Node& node, double frame) const {
    const std::size_t index = keyAt(frame);
    const Key& key = keys[index];
    const bool isBeforeFirst = frame < key.frame, isLast = index + 1 == keys.size();
    interpolated->write(node, isBeforeFirst || isLast ? key.numbers : interpolate(key, keys[index + 1], frame));
    if (staysTransparent(*this, index)) node.finishFadeOut();  // so that the invisible node gets no touches
}

}  // namespace engine
