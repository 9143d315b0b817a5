#pragma once
#include "DataModel/Shop/GachaBaseEntity.h"
#include "Module/UI/BaseCsb.h"

// A character beside a gacha who says that only a few coins are missing for a draw, and points to the coin shop. It is
// somebody whom one of the gacha's prizes attracts to a room; when there is nobody, no character appears. A touch sends
// the character away.
class CSCharaCoinAppeal : public BaseCsb {
public:
    CSCharaCoinAppeal(const GachaBaseEntity& gacha, engine::Node* drawn)
        : BaseCsb("shop_gacha_SD.csb", drawn), _gacha(gacha) {}
    bool init() override;
    void leave();

    std::function<void()> onLeft;  // called last: the owner removes this node

private:
    void addChara(int clothesId);
    void endLeaving();

    GachaBaseEntity _gacha;
    engine::Node* _figure = nullptr;
    bool _isLeaving = false;
};
