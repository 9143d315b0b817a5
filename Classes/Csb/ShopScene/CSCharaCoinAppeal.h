#pragma once
#include "DataModel/Shop/GachaBaseEntity.h"
#include "Module/UI/BaseCsb.h"

// Beside a gacha for which the player lacks only a few coins, somebody who comes for one of its prizes says so, and
// points to the coin shop. She comes in by herself, unless nobody comes for any of the prizes, and leaves when touched.
class CSCharaCoinAppeal : public BaseCsb {
public:
    CSCharaCoinAppeal(const GachaBaseEntity& gacha, engine::Node* drawn)
        : BaseCsb("shop_gacha_SD.csb", drawn), _gacha(gacha) {}
    bool init() override;
    void leave();

    std::function<void()> onLeft;  // its nodes are free for another one

private:
    void addChara(int clothesId);

    GachaBaseEntity _gacha;
    engine::Node* _figure = nullptr;
    bool _isLeaving = false;
};
