#pragma once
#include "DataModel/Album/ARImageDTO.h"
#include "engine/scene/Node.h"

class BaseChara;

// The sizes and positions of the characters on the cards of an AR list. The characters of the board are shown as small
// figures, those of the stories as still pictures, with the head near the card's upper edge.
struct ARThumb {
    float figureScale, figureY;
    float pictureScale, gapAboveHead;  // `gapAboveHead`: between the card's upper edge and the head

    void show(engine::Node* card, const ARImageDTO& chara) const;  // shows this character instead of the previous one

private:
    void addFigure(engine::Node* place, BaseChara* figure) const;  // adds the small figure of a board character
    void addPicture(engine::Node* card, const StoryCharaSeqDTO& chara) const;  // adds the picture of a story character
};
