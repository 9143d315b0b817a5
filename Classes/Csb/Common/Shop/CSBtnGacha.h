#pragma once
#include "Module/UI/BaseCsb.h"

// The button with a price on it. It is used for gacha draws and for anything else that costs coins or dice.
class CSBtnGacha : public BaseCsb {
public:
    // What a tap is for. Each has its own look in the layout.
    enum class BtnType {
        Waiting,      // the coin counts are not known yet; cannot be tapped
        TooFewCoins,  // opens the coin shop
        Buy,
        Pay,  // with both kinds of coins
        SingleDraw,
        PaidDraw,
        TenDraws,
        TenDrawsWithBonus,
        DrawnToday,  // cannot be tapped
        UseGoldDie,
        UseSilverDie,
        BuyGoldDie,
        BuySilverDie,
    };

    explicit CSBtnGacha(engine::Node* drawn) : CSBtnGacha("btn_gacha.csb", drawn) {}
    bool init() override;

    std::function<void()> onTap;
    // What stands on it: a text, or a picture of one.
    struct Label {
        std::string text = {}, picture = {};
    };
    static Label drawTimes(int count) { return {std::to_string(count) + "回まわす"}; }
    void setBtnType(BtnType type, const Label& label);
    void setBtnType(BtnType type) { setBtnType(type, {}); }  // it says what its look says
    void setSalePrice(int price);
    void setAddupSalePrice(int price);  // shown split between the two kinds of coins, as it will be paid
    void disableBtn() { getButtonWick("//btn_next")->lock(); }

protected:
    CSBtnGacha(std::string file, engine::Node* drawn) : BaseCsb(std::move(file), drawn) {}
};
