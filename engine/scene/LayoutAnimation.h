#pragma once
#include "engine/scene/LayoutAttributes.h"
#include "engine/scene/Timeline.h"
#include <string>
#include <vector>

namespace engine {

// How an animation changes one attribute of one node: the attribute's values at certain frames, the keys.
struct Track {
    struct Step {
        std::string name;
        int ordinal = 0;  // among children of the same name
    };
    struct Key {
        int frame = 0;                             // counted from the animation's first frame
        InterpolatedAttribute::Numbers numbers{};  // the value, if the attribute is interpolated
        Setting set;                               // the value, if the attribute changes in steps
        float (*ease)(float) = nullptr;            // the easing towards the next key; null: linear
    };
    std::vector<Step> path;                               // from the root to the node
    const InterpolatedAttribute* interpolated = nullptr;  // null if the attribute changes in steps
    std::vector<Key> keys;                                // by frame, at least one

    Node* findNode(Node* root) const;  // null when it is missing
    // Sets the attribute to its value at `frame`. `lastKey` belongs to the caller, who starts with -1: it holds the
    // index of the key that was written last, so that an attribute that changes in steps is only written when it does.
    void write(Node& node, double frame, int& lastKey) const;
};

struct Animation {
    std::string name;
    FrameRange frames;
    std::vector<Track> tracks;
};

// All animations of a layout, in the order of their frame ranges.
std::vector<Animation> readAnimations(const LayoutElement& root);

}  // namespace engine
