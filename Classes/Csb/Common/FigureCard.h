#pragma once
#include "DataModel/ARImageDTO.h"
#include "Module/UI/BaseCsb.h"
#include "engine/ui/ScrollView.h"

// Somebody of the game as a card: one of the travellers in her clothes, one of the friends, or a character of the
// stories in a costume. Albums and the AR camera's lists are made of them.
class FigureCard : public BaseCsb {
public:
    enum class Look { Plain, Locked, Selected, Placeholder };

    explicit FigureCard(const ARImageDTO& who, engine::Node* drawn = nullptr)
        : BaseCsb("album_001_clothes_real_list.csb", drawn), _who(who) {}
    FigureCard(const ARImageDTO& who, std::string file) : BaseCsb(std::move(file)), _who(who) {}
    bool init() override;
    void setWho(const ARImageDTO& who);  // an empty one leaves the card blank
    void setLook(Look look);

    std::function<void()> onTap;  // not by a finger that scrolls

private:
    ARImageDTO _who;
};

// Fills a scroll view with cards, as many in a row as there is room for, each a little aslant.
void layOutCards(engine::ScrollView* list, const std::vector<FigureCard*>& cards);
