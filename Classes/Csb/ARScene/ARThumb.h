#pragma once
#include "DataModel/Album/ARImageDTO.h"
#include "engine/scene/Node.h"

class BaseChara;

// The size and place of characters on the cards from which the player chooses them for an AR photo. Some appear as the
// small figures of the board, others as still pictures from the stories, with the head near the card's upper edge.
struct ARThumb {
    float figureScale, figureY;
    float pictureScale, gapAboveHead;

    void show(engine::Node* card, const ARImageDTO& chara) const;

private:
    void addFigure(engine::Node* place, BaseChara* figure) const;
    void addPicture(engine::Node* card, const StoryCharaSeqDTO& chara) const;
};
