#pragma once
#include "DataModel/GachaBaseEntity.h"
#include "Module/UI/BaseCsb.h"

// Beside a gacha for which the player lacks only a few coins, somebody who comes for one of its prizes says so, and
// points to the coin shop.
class CSCharaCoinAppeal : public BaseCsb {
public:
    CSCharaCoinAppeal(const GachaBaseEntity& gacha, engine::Node* drawn)
        : BaseCsb("shop_gacha_SD.csb", drawn), _gacha(gacha) {}
    bool init() override;
    // Nothing plays when nobody comes for any of the prizes.
    void playAnimationIfPossible(const std::string& name, bool loop = false, Ended ended = {});

private:
    void addChara(int clothesId);

    GachaBaseEntity _gacha;
    bool _hasChara = false;
};
