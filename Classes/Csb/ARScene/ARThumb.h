#pragma once
#include "DataModel/Album/ARImageDTO.h"
#include "engine/scene/Node.h"

class BaseChara;

// How characters stand on the cards of an AR list: those of the board as small figures, those of the stories as still
// pictures, with the head near the card's upper edge.
struct ARThumb {
    float figureScale, figureY;
    float pictureScale, gapAboveHead;

    void show(engine::Node* card, const ARImageDTO& chara) const;

private:
    void addFigure(engine::Node* place, BaseChara* figure) const;
    void addPicture(engine::Node* card, const StoryCharaSeqDTO& chara) const;
};
