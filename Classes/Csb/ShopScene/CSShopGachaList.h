#pragma once
#include "DataModel/Shop/GachaBaseEntity.h"
#include "Module/UI/BaseCsb.h"

class CSCharaCoinAppeal;

// One gacha in the shop, from top to bottom: the period, the banner, the buttons to draw, and what the draws guarantee.
// While only a few coins are missing for a draw, a CSCharaCoinAppeal stands beside the banner.
class CSShopGachaList : public engine::Node {
public:
    explicit CSShopGachaList(const GachaBaseEntity& gacha) : _gacha(gacha) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;

private:
    void addRow(BaseCsb* row);
    void addPeriodRow();
    void addBannerRow();
    void addDrawRow();
    void addTenDrawsButton(BaseCsb* row);
    void addStepRows();
    void addDailyDrawBonusRow();
    void stackRows();
    void updateMissingCoinsHint();
    void addMissingCoinsHint();

    GachaBaseEntity _gacha;
    std::vector<BaseCsb*> _rows;
    engine::Node* _hintNode = nullptr;
    CSCharaCoinAppeal* _hint = nullptr;
};
