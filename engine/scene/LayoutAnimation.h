#pragma once
#include "engine/scene/LayoutAttributes.h"
#include "engine/scene/Timeline.h"
#include <string>
#include <vector>

namespace engine {

// How an animation changes one attribute of one node: a list of keys, which are the attribute's values at certain
// frames. Between two keys, some attributes change smoothly, such as a position; others change in steps, such as a
// picture.
struct Track {
    struct Step {
        std::string name;
        int ordinal = 0;  // which of the children with that name: 0 for the first
    };
    struct Key {
        int frame = 0;                             // counted from the animation's first frame
        InterpolatedAttribute::Numbers numbers{};  // the value, if the attribute changes smoothly
        Setting set;                               // sets the value, if the attribute changes in steps
        float (*ease)(float) = nullptr;            // the easing until the next key; null: linear
    };
    std::vector<Step> path;                               // the children that lead from the root to the node
    const InterpolatedAttribute* interpolated = nullptr;  // null if the attribute changes in steps
    std::vector<Key> keys;                                // sorted by frame; there is at least one

    Node* findNode(Node* root) const;  // null when it is missing
    // Sets the attribute to its value at `frame`. If it changes in steps, it is only set when the key is another than
    // `lastKey`, which this function updates. Begin with -1.
    void apply(Node& node, double frame, int& lastKey) const;
};

struct Animation {
    std::string name;
    FrameRange frames;
    std::vector<Track> tracks;
};

// All animations of a layout, in the order of their frame ranges.
std::vector<Animation> readAnimations(const LayoutElement& root);

}  // namespace engine
