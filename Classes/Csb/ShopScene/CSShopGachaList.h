#pragma once
#include "DataModel/Shop/GachaBaseEntity.h"
#include "Module/UI/BaseCsb.h"

class CSCharaCoinAppeal;

// One gacha in the shop's list. Its rows are, from top to bottom: the period, the banner, the buttons to draw, and what
// the draws guarantee. While the player lacks only a few coins for a draw, a CSCharaCoinAppeal stands beside the
// banner.
class CSShopGachaList : public engine::Node {
public:
    explicit CSShopGachaList(const GachaBaseEntity& gacha) : _gacha(gacha) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;

private:
    void addRow(BaseCsb* row);             // adds a row below the others
    void addPeriodRow();                   // says until when the gacha is open
    void addBannerRow();                   // shows the gacha's picture
    void addDrawRow();                     // adds the buttons with which the player draws items
    void addTenDrawsButton(BaseCsb* row);  // adds the button for ten draws, and says what ten draws guarantee
    void addStepRows();                    // lists the steps of a step-up gacha
    void addDailyDrawBonusRow();           // lists the bonuses that come with the daily draw
    void stackRows();                      // places the rows one below the other
    void updateMissingCoinsHint();         // shows or hides the character who says that a few coins are missing
    void addMissingCoinsHint();            // adds the character who says that a few coins are missing

    GachaBaseEntity _gacha;
    std::vector<BaseCsb*> _rows;
    engine::Node* _hintNode = nullptr;   // the place of the character who says how few coins are missing
    CSCharaCoinAppeal* _hint = nullptr;  // the character; null while there is none
};
