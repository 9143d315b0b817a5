#pragma once
#include "Module/UI/BaseCsb.h"

// The button with a price on it. It is used for gacha draws and for anything else that costs coins or dice.
class CSBtnGacha : public BaseCsb {
public:
    // What a tap is for. Each has its own look in the layout.
    enum class BtnType {
        Waiting,   // the coin counts are not known yet; cannot be tapped
        BuyCoins,  // the player has too few
        Buy,
        Pay,      // with both kinds of coins; the label may name the goods
        PayMore,  // the price exceeds the player's coins; opens the coin shop
        Draw,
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
    void setBtnType(BtnType type);  // also resets the label, so set a custom one afterwards
    void setText(const std::string& text);
    void setAddupCoinUseText(const std::string& picture);
    void setBtnTextWithStepCount(int count) { setText(std::to_string(count) + "回まわす"); }
    void setSalePrice(int price);
    void setAddupSalePrice(int price);  // shown split between the two kinds of coins, as it will be paid
    void disableBtn() { getButtonWick(0)->lock(); }

protected:
    CSBtnGacha(std::string file, engine::Node* drawn) : BaseCsb(std::move(file), drawn) {}

private:
    void showLabel(bool isPicture);
};
