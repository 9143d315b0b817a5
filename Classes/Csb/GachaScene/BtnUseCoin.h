#pragma once
#include "Csb/Common/Shop/CSBtnGacha.h"
#include "Service/Shop/GachaService.h"

// Draws from a gacha. Disabled until the server has told how many coins the player has; the button for a daily draw
// also after the draw, for the rest of the day. The player pays in a popup, and then GachaScene shows the draw.
class BtnUseCoin : public CSBtnGacha {
public:
    BtnUseCoin(const GachaBaseEntity& gacha, GachaDraw::Kind kind, engine::Node* layoutNode)
        : BtnUseCoin("btn_gacha.csb", gacha, kind, layoutNode) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;

    static void addDrawButtons(engine::Node* owner, engine::Node* oneDrawNode, engine::Node* tenDrawsNode,
                               const GachaBaseEntity& gacha);

protected:
    BtnUseCoin(std::string file, const GachaBaseEntity& gacha, GachaDraw::Kind kind, engine::Node* layoutNode)
        : CSBtnGacha(std::move(file), layoutNode), _gacha(gacha), _kind(kind) {}

private:
    void updateCoinCount();
    BtnType chooseType() const;
    void openPaymentPopup();

    GachaBaseEntity _gacha;
    GachaDraw::Kind _kind;
};
