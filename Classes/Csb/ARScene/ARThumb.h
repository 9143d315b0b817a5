#pragma once
#include "DataModel/Album/ARImageDTO.h"
#include "engine/scene/Node.h"

class BaseChara;

// Sizes and positions of the characters on the cards of an AR list: small figures for those of the board, still
// pictures for those of the stories, with the head near the card's upper edge.
struct ARThumb {
    float figureScale, figureY;
    float pictureScale, gapAboveHead;  // `gapAboveHead`: between the card's upper edge and the head

    void show(engine::Node* card, const ARImageDTO& chara) const;  // replaces the character shown before

private:
    void addFigure(engine::Node* place, BaseChara* figure) const;
    void addPicture(engine::Node* card, const StoryCharaSeqDTO& chara) const;
};
