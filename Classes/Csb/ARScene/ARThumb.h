#pragma once
#include "DataModel/Album/ARImageDTO.h"
#include "engine/scene/Node.h"

// How the cards of an AR list show their characters: those of the board as small figures, which stand in the card's
// "chara_node", and those of the stories as still pictures, whose heads are at the card's upper edge.
struct ARThumb {
    float figureScale, figureY;
    float pictureScale, pictureDrop;  // the distance between the upper edge and the head

    void show(engine::Node* card, const ARImageDTO& chara) const;  // replaces the previous character
};
