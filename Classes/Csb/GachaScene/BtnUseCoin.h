#pragma once
#include "Csb/Common/Shop/CSBtnGacha.h"
#include "Service/Shop/GachaService.h"

// A button that draws from a gacha, with the price of that draw. It is disabled until the coin counts are known. A
// daily draw disables it until the next day. The player pays in a popup, and then GachaScene opens and shows the draw.
class BtnUseCoin : public CSBtnGacha {
public:
    BtnUseCoin(const GachaBaseEntity& gacha, GachaDraw::Kind kind, engine::Node* drawn)
        : BtnUseCoin("btn_gacha.csb", gacha, kind, drawn) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;

    // Adds the buttons for one draw and for ten draws, on two nodes of the owner's layout. In a gacha without ten draws
    // there is only the first button, in the middle.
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
