#pragma once
#include "DataModel/Album/ARImageDTO.h"
#include "engine/scene/Node.h"

// Shows a character on a card of the AR lists. A small figure stands in the window's "chara_node"; a still picture
// hangs from the window's upper edge.
struct ARThumb {
    float figureScale, figureY;
    float pictureScale, pictureDrop;

    void show(engine::Node* window, const ARImageDTO& who) const;  // replaces the previous character
};
