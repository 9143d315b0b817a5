#pragma once
#include "DataModel/Shop/GachaBaseEntity.h"
#include "Module/UI/BaseCsb.h"

// A character beside a gacha in the shop, who says that only a few coins are missing for a draw. A button opens the
// coin shop.
class CSCharaCoinAppeal : public BaseCsb {
public:
    CSCharaCoinAppeal(const GachaBaseEntity& gacha, engine::Node* layoutNode)
        : BaseCsb("shop_gacha_SD.csb", layoutNode), _gacha(gacha) {}
    bool init() override;
    void leave();

    std::function<void()> onLeft;  // the owner may then remove this node

private:
    void addChara(int clothesId);
    void finishLeaving();

    GachaBaseEntity _gacha;
    engine::Node* _figure = nullptr;
    bool _isLeaving = false;
};
