#pragma once
#include "DataModel/Shop/GachaBaseEntity.h"
#include "Module/UI/BaseCsb.h"

// The character beside a gacha who says that only a few coins are missing for a draw, and points to the coin shop. She
// is a visitor of one of the gacha's prizes; without such a visitor nobody appears. She leaves when touched.
class CSCharaCoinAppeal : public BaseCsb {
public:
    CSCharaCoinAppeal(const GachaBaseEntity& gacha, engine::Node* drawn)
        : BaseCsb("shop_gacha_SD.csb", drawn), _gacha(gacha) {}
    bool init() override;
    void leave();

    std::function<void()> onLeft;  // her nodes can now be used for another appeal

private:
    void addChara(int clothesId);

    GachaBaseEntity _gacha;
    engine::Node* _figure = nullptr;
    bool _isLeaving = false;
};
