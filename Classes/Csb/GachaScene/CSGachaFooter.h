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
    void updateCoinAmount();  // requests the counts of coins again

    std::function<void()> onReturn;

private:
    void addDrawButtons(const GachaBaseEntity& gacha);  // adds the player's coins, too
    void addGuarantee(int gachaId);

    const GachaDraw& _draw;           // belongs to CSGachaScene, the owner
    CSCoinCounts* _counts = nullptr;  // null when the draw cannot be repeated
};
