#pragma once
#include "engine/scene/LayoutAttributes.h"
#include "engine/scene/Timeline.h"
#include <string>
#include <vector>

namespace engine {

// What an animation does with one attribute of one node.
struct Track {
    struct Step {
        std::string name;
        int ordinal = 0;  // among children of the same name
    };
    struct Key {
        int frame = 0;
        Glide::Numbers numbers{};        // the value, if the attribute is interpolated
        Setting set;                     // the value, if the attribute changes in steps
        float (*ease)(float) = nullptr;  // the easing towards the next key
    };
    std::vector<Step> way;  // the node's path from the root
    const Glide* glide = nullptr;
    std::vector<Key> keys;

    Node* findNode(Node* root) const;  // null when it is missing
    // Sets the attribute to its value at `frame`. `last` holds the index of the key that was written last, or -1.
    void write(Node& node, double frame, int& last) const;
};

struct Animation {
    std::string name;
    FrameRange frames;
    std::vector<Track> tracks;
};

// All animations of a layout, in the order of their frame ranges.
std::vector<Animation> readAnimations(const LayoutElement& root);

}  // namespace engine
