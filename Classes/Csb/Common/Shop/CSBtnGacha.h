#pragma once
#include "Module/UI/BaseCsb.h"

// The button with a price, for all that costs coins or dice.
class CSBtnGacha : public BaseCsb {
public:
    enum class BtnType {
        Waiting,      // for the counts of coins; cannot be tapped
        TooFewCoins,  // leads to the coin shop
        Buy,
        Pay,  // with free and paid coins
        SingleDraw,
        PaidDraw,  // one item, for paid coins only
        TenDraws,
        TenDrawsWithBonus,
        DrawnToday,  // cannot be tapped
        UseGoldDie,
        UseSilverDie,
        BuyGoldDie,
        BuySilverDie,
    };

    explicit CSBtnGacha(engine::Node* layoutNode) : CSBtnGacha("btn_gacha.csb", layoutNode) {}
    bool init() override;

    std::function<void()> onTap;
    struct Label {
        std::string text = {}, picture = {};
    };
    static Label getDrawLabel(int count) { return {std::to_string(count) + "回まわす"}; }
    void setBtnType(BtnType type, const Label& label);
    void setBtnType(BtnType type) { setBtnType(type, {}); }  // with the layout's label
    void setSalePrice(int price);
    void setAddupSalePrice(int price);  // shows how many paid and free coins the price takes
    void disableBtn() { getButtonWick("//btn_next")->lock(); }

protected:
    CSBtnGacha(std::string file, engine::Node* layoutNode) : BaseCsb(std::move(file), layoutNode) {}
};
