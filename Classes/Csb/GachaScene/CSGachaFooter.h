#pragma once
#include "Csb/Common/Shop/CSCoinCounts.h"
#include "Module/UI/BaseCsb.h"
#include "Service/Shop/GachaService.h"

// The footer of a draw's results: the player's coins, the buttons to draw again, and the way back to the shop.
class CSGachaFooter : public BaseCsb {
public:
    explicit CSGachaFooter(const GachaDraw& draw) : BaseCsb("gacha_footer.csb"), _draw(draw) {}
    bool init() override;
    void show() { playAnimation("in"); }
    void updateCoinAmount();  // asks the server again how many coins the player has

    std::function<void()> onReturn;  // called when the player wants to go back to the shop

private:
    void addDrawButtons(const GachaBaseEntity& gacha);  // adds the buttons to draw again, and shows the player's coins
    void addGuarantee(int gachaId);                     // says which items the next ten draws guarantee

    const GachaDraw& _draw;           // CSGachaScene owns the draw
    CSCoinCounts* _counts = nullptr;  // the player's coins, above the buttons to draw again; null without these buttons
};
