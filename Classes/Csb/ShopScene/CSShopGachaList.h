#pragma once
#include "DataModel/Shop/GachaBaseEntity.h"
#include "Module/UI/BaseCsb.h"

class CSCharaCoinAppeal;

// A gacha as the shop offers it, from top to bottom: until when, its banner, the buttons that draw, and all that it
// promises. Who lacks only a few coins for it is told so beside the banner.
class CSShopGachaList : public engine::Node {
public:
    explicit CSShopGachaList(const GachaBaseEntity& gacha) : _gacha(gacha) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;

private:
    void addRow(BaseCsb* row);
    void addTerm();
    void addBanner();
    void addDraws();
    void addSteps();
    void addPremiereBonus();
    void placeRows();
    void updateAppeal();

    GachaBaseEntity _gacha;
    std::vector<BaseCsb*> _rows;
    engine::Node* _appealNode = nullptr;
    CSCharaCoinAppeal* _appeal = nullptr;
};
