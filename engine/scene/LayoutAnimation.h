#pragma once
#include "engine/scene/LayoutAttributes.h"
#include "engine/scene/Timeline.h"
#include <string>
#include <vector>

namespace engine {

// How an animation changes one attribute of one node, by keys: its values at certain frames. Between them, a position
// changes smoothly, for example, and a picture in steps.
struct Track {
    struct PathPart {
        std::string name;
        int ordinal = 0;  // among the siblings with that name, from 0 on
    };
    struct Key {
        int frame = 0;                             // counted from the animation's first frame
        InterpolatedAttribute::Numbers numbers{};  // the value, if the attribute changes smoothly
        Setting set;                               // if the attribute changes in steps
        float (*ease)(float) = nullptr;            // how the value changes until the next key; null: steadily
    };
    std::vector<PathPart> path;
    const InterpolatedAttribute* interpolated = nullptr;  // null if the attribute changes in steps
    std::vector<Key> keys;                                // sorted by frame; never empty

    Node* findNode(Node* root) const;
    std::size_t keyAt(double frame) const;  // the index of the last key up to `frame`; 0 before the first key
    void applyInterpolated(Node& node, double frame) const;
};

struct Animation {
    std::string name;
    FrameRange frames;  // on the layout's timeline
    std::vector<Track> tracks;
};

std::vector<Animation> readAnimations(const LayoutElement& root);

}  // namespace engine
