#pragma once
#include "Module/UI/BaseCsb.h"

// The button with a price on it. It is used for gacha draws, and for everything else that costs coins or dice.
class CSBtnGacha : public BaseCsb {
public:
    // What a tap is for. Each type has its own animation in the layout.
    enum class BtnType {
        Waiting,      // the coin counts are not known yet; cannot be tapped
        TooFewCoins,  // offers coins for sale, as the player has too few
        Buy,
        Pay,         // pays with free and paid coins
        SingleDraw,  // draws one item from a gacha
        PaidDraw,    // draws one item, for paid coins only
        TenDraws,
        TenDrawsWithBonus,  // draws ten items, and gives the player an extra reward
        DrawnToday,         // says that the player has used today's draw; cannot be tapped
        UseGoldDie,
        UseSilverDie,
        BuyGoldDie,
        BuySilverDie,
    };

    explicit CSBtnGacha(engine::Node* layoutNode) : CSBtnGacha("btn_gacha.csb", layoutNode) {}
    bool init() override;

    std::function<void()> onTap;
    // What the button says: a text, or a picture of a text.
    struct Label {
        std::string text = {}, picture = {};
    };
    static Label getDrawLabel(int count) { return {std::to_string(count) + "回まわす"}; }  // "draw 5 times"
    void setBtnType(BtnType type, const Label& label);          // gives the button this type's look, and this label
    void setBtnType(BtnType type) { setBtnType(type, {}); }     // uses the label that the layout has for the type
    void setSalePrice(int price);                               // shows the price as one number
    void setAddupSalePrice(int price);                          // shows the price, split into paid and free coins
    void disableBtn() { getButtonWick("//btn_next")->lock(); }  // makes the button ignore taps

protected:
    CSBtnGacha(std::string file, engine::Node* layoutNode) : BaseCsb(std::move(file), layoutNode) {}
};
