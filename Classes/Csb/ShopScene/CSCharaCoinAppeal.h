#pragma once
#include "DataModel/Shop/GachaBaseEntity.h"
#include "Module/UI/BaseCsb.h"

// A character beside a gacha in the shop. The character says that only a few coins are missing for a draw, and a button
// opens the coin shop. Each piece of furniture attracts certain visitors to a room. The character is one of those whom
// the gacha's furniture attracts; if there are none, nobody appears. A touch sends the character away.
class CSCharaCoinAppeal : public BaseCsb {
public:
    CSCharaCoinAppeal(const GachaBaseEntity& gacha, engine::Node* layoutNode)
        : BaseCsb("shop_gacha_SD.csb", layoutNode), _gacha(gacha) {}
    bool init() override;
    void leave();  // makes the character go away

    std::function<void()> onLeft;  // called when the character has gone; the owner may then remove this node

private:
    void addChara(int clothesId);  // shows the character who wears these clothes
    void finishLeaving();          // removes the character, and calls onLeft

    GachaBaseEntity _gacha;
    engine::Node* _figure = nullptr;
    bool _isLeaving = false;
};
