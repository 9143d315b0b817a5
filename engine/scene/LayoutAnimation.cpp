#include "engine/scene/LayoutAnimation.h"
#include "engine/base/Log.h"
#include "engine/scene/Action.h"
#include "engine/scene/LayoutElement.h"
#include "engine/scene/LayoutValues.h"
#include <algorithm>
#include <set>

namespace engine {

namespace {

// An easing that overshoots 1 and then returns.
float backOut(float progress) {
    constexpr float overshoot = 1.70158f;
    float rest = progress - 1;
    return 1 + rest * rest * ((overshoot + 1) * rest + overshoot);
}

struct NamedEase {
    std::string_view name;
    float (*curve)(float);
};
constexpr NamedEase eases[] = {
    {"step", [](float) { return 0.f; }},
    {"in", [](float t) { return t * t; }},
    {"out", [](float t) { return t * (2 - t); }},
    {"inout", [](float t) { return t * t * (3 - 2 * t); }},
    {"back", backOut},
};

bool takeFrame(std::string_view text, int& frame) {
    constexpr int last = 1000000;
    return take(text, frame) && frame >= 0 && frame <= last && isBlank(text);
}

bool addKey(Track& track, const Node& sample, std::string_view attribute, int frame, std::string value) {
    if (!track.keys.empty() && frame <= track.keys.back().frame) return false;
    std::replace(value.begin(), value.end(), ',', ' ');
    Track::Key& key = track.keys.emplace_back();
    key.frame = frame;
    std::string_view text = value;
    if (track.glide) return track.glide->read(text, key.numbers) && isBlank(text);
    key.set = readSetting(sample, attribute, text);
    return key.set != nullptr;
}

// "0:0 out 12:1.1 18:1", or a value that holds from the start.
bool readKeys(Track& track, const Node& sample, std::string_view attribute, std::string_view text) {
    if (text.find(':') == text.npos) return addKey(track, sample, attribute, 0, std::string(text));
    for (std::string_view word; take(text, word);) {
        auto ease = std::find_if(std::begin(eases), std::end(eases), [&](auto& one) { return one.name == word; });
        if (ease != std::end(eases) && !track.keys.empty()) {
            track.keys.back().ease = ease->curve;
            continue;
        }
        int frame = 0;
        std::size_t colon = word.find(':');
        if (colon == word.npos || !takeFrame(word.substr(0, colon), frame) ||
            !addKey(track, sample, attribute, frame, std::string(word.substr(colon + 1))))
            return false;
    }
    return true;
}

class AnimationReader {
public:
    explicit AnimationReader(const LayoutElement& root) : _root(root) {
        for (auto& element : root.children) {
            if (!element.isAnimation()) continue;
            for (std::string_view names = element["show"], name; take(names, name);)
                if (!find(element, name).empty()) _shown.insert(name);
        }
    }

    std::vector<Animation> read() const {
        std::vector<Animation> animations;
        int next = 0;
        for (auto& element : _root.children) {
            if (!element.isAnimation()) continue;
            if (std::ranges::count(animations, element["name"], &Animation::name) > 0)
                logError("%s: there is an animation \"%s\" already", element.place.c_str(), element["name"].c_str());
            animations.push_back(read(element, next));
            next = animations.back().frames.last + 1;
        }
        return animations;
    }

private:
    Animation read(const LayoutElement& element, int first) const {
        Animation animation{element["name"], {}, {}};
        int frames = 0;
        for (auto& [attribute, value] : element.attributes) {
            if (attribute == "name") continue;
            if (attribute == "show") {
                readShow(animation, element, value);
                continue;
            }
            const bool isRead =
                attribute == "frames" ? takeFrame(value, frames) : attribute == "from" && takeFrame(value, first);
            if (!isRead)
                logError("%s: an animation has no %s=\"%s\"", element.place.c_str(), attribute.c_str(), value.c_str());
        }
        for (auto& move : element.children)
            for (auto& [attribute, value] : move.attributes)
                if (attribute != "node") readTrack(animation, move, move["node"], attribute, value);
        for (auto& track : animation.tracks) frames = std::max(frames, track.keys.back().frame);
        animation.frames = {first, first + frames};
        return animation;
    }

    void readShow(Animation& animation, const LayoutElement& element, std::string_view names) const {
        std::set<std::string_view> shown;
        for (std::string_view name; take(names, name);) shown.insert(name);
        for (std::string_view name : _shown)
            readTrack(animation, element, name, "visible", shown.count(name) ? "yes" : "no");
    }

    void readTrack(Animation& animation, const LayoutElement& element, std::string_view node,
                   const std::string& attribute, const std::string& value) const {
        auto elements = find(element, node);
        auto make = elements.empty() ? nullptr : findLayoutKind(elements.back()->kind);
        if (!make) return;
        Track track{byNames(elements), findGlide(attribute), {}};
        if (readKeys(track, *make(), attribute, value))
            animation.tracks.push_back(std::move(track));
        else
            logError("%s: \"%s\" is no value for %s", element.place.c_str(), value.c_str(), attribute.c_str());
    }

    std::vector<const LayoutElement*> find(const LayoutElement& asker, std::string_view node) const {
        auto elements = findElement(_root, node);
        if (elements.empty()) logError("%s: there is no node \"%s\"", asker.place.c_str(), std::string(node).c_str());
        return elements;
    }

    std::vector<Track::Step> byNames(const std::vector<const LayoutElement*>& elements) const {
        std::vector<Track::Step> way;
        const LayoutElement* parent = &_root;
        for (const LayoutElement* element : elements) {
            Track::Step step{(*element)["name"]};
            for (const LayoutElement* before = parent->children.data(); before != element; ++before)
                if (!before->isAnimation() && (*before)["name"] == step.name) ++step.ordinal;
            way.push_back(std::move(step));
            parent = element;
        }
        return way;
    }

    const LayoutElement& _root;
    std::set<std::string_view> _shown;  // the nodes that any animation shows
};

}  // namespace

std::vector<Animation> readAnimations(const LayoutElement& root) { return AnimationReader(root).read(); }

Node* Track::findNode(Node* node) const {
    for (auto& [name, ordinal] : way) {
        Node* first = node->child(name);
        if (!first) return nullptr;
        node = first;
        int left = ordinal;
        if (left > 0)
            for (auto& sibling : first->parent()->children())
                if (sibling->name() == name && left-- == 0) node = sibling;
    }
    return node;
}

void Track::write(Node& node, double frame, int& last) const {
    auto next = std::find_if(keys.begin(), keys.end(), [frame](const Key& key) { return key.frame > frame; });
    const Key& key = next == keys.begin() ? *next : *(next - 1);
    int index = static_cast<int>(&key - keys.data());
    if (!glide) {
        if (std::exchange(last, index) != index) key.set(node);
        return;
    }
    Glide::Numbers now = key.numbers;
    if (next != keys.end() && next != keys.begin()) {
        float progress = static_cast<float>((frame - key.frame) / (next->frame - key.frame));
        if (key.ease) progress = key.ease(progress);
        for (std::size_t i = 0; i < now.size(); ++i) now[i] += (next->numbers[i] - now[i]) * progress;
    }
    glide->write(node, now);
    static const Glide* const opacity = findGlide("opacity");
    auto isZero = [](const Key& one) { return one.numbers[0] == 0; };
    if (glide == opacity && isZero(key) && std::all_of(next, keys.end(), isZero)) node.setFadedOut();
}

}  // namespace engine
