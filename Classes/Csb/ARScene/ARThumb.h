#pragma once
#include "DataModel/Album/ARImageDTO.h"
#include "engine/scene/Node.h"

// How a card of the AR camera's lists shows somebody: a small figure stands in the "chara_node" of its window, a still
// picture hangs from the window's upper edge.
struct ARThumb {
    float figureScale, figureY;
    float pictureScale, pictureDrop;

    void show(engine::Node* window, const ARImageDTO& who) const;  // in place of who was there
};
