#pragma once
#include "Csb/Common/Shop/CSBtnGacha.h"
#include "Service/Shop/GachaService.h"

// A button that draws from a gacha, with the price of that draw. It waits until the counts of the player's coins are
// known, and for the next day when the draw is to be had once a day. The draw is paid for in a popup; then the machine
// of the gacha's own scene plays it out.
class BtnUseCoin : public CSBtnGacha {
public:
    BtnUseCoin(const GachaBaseEntity& gacha, GachaDraw::Kind kind, engine::Node* drawn)
        : BtnUseCoin("btn_gacha.csb", gacha, kind, drawn) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;

    // Both draws side by side, on these two nodes; of a gacha without ten draws, one in the middle.
    static void addOneAndTen(engine::Node* owner, engine::Node* one, engine::Node* ten, const GachaBaseEntity& gacha);

protected:
    BtnUseCoin(std::string file, const GachaBaseEntity& gacha, GachaDraw::Kind kind, engine::Node* drawn)
        : CSBtnGacha(std::move(file), drawn), _gacha(gacha), _kind(kind) {}

private:
    void updateCoinCount();
    void pay();

    GachaBaseEntity _gacha;
    GachaDraw::Kind _kind;
};
