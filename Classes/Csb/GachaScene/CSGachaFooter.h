#pragma once
#include "Csb/Common/Shop/CSCoinCounts.h"
#include "Module/UI/BaseCsb.h"
#include "Service/Shop/GachaService.h"

// Below a draw's results: the player's coins, the buttons to draw again, and the way back to the shop.
class CSGachaFooter : public BaseCsb {
public:
    explicit CSGachaFooter(const GachaDraw& draw) : BaseCsb("gacha_footer.csb"), _draw(draw) {}
    bool init() override;
    void show() { playAnimation("in"); }
    void updateCoinAmount();  // asks the server again

    std::function<void()> onReturn;

private:
    void addDrawButtons(const GachaBaseEntity& gacha);
    void addGuarantee(int gachaId);  // says which items the next ten draws guarantee

    const GachaDraw& _draw;           // CSGachaScene owns the draw
    CSCoinCounts* _counts = nullptr;  // null without the buttons to draw again
};
