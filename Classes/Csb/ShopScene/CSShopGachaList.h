#pragma once
#include "DataModel/Shop/GachaBaseEntity.h"
#include "Module/UI/BaseCsb.h"

class CSCharaCoinAppeal;

// One gacha in the shop's list, from top to bottom: its period, its banner, the draw buttons, and its guarantees. When
// only a few coins are missing, a CSCharaCoinAppeal appears beside the banner.
class CSShopGachaList : public engine::Node {
public:
    explicit CSShopGachaList(const GachaBaseEntity& gacha) : _gacha(gacha) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;

private:
    void addRow(BaseCsb* row);
    void addPeriod();
    void addBanner();
    void addDraws();
    void addTenDraws(BaseCsb* row);
    void addSteps();
    void addPremiereBonus();
    void placeRows();
    void updateAppeal();

    GachaBaseEntity _gacha;
    std::vector<BaseCsb*> _rows;
    engine::Node* _appealNode = nullptr;
    CSCharaCoinAppeal* _appeal = nullptr;
};
