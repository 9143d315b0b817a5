#pragma once
#include "Module/UI/BaseCsb.h"

// The button that carries a price: it draws from gachas, and pays for whatever else costs coins or dice.
class CSBtnGacha : public BaseCsb {
public:
    // What a tap is for. Each has its own look in the layout.
    enum class BtnType {
        Waiting,   // for the counts of coins; it cannot be tapped
        BuyCoins,  // the player has too few
        Buy,
        Pay,      // with both kinds of coins; its label may say for what
        PayMore,  // than there is; the coin shop comes first
        Draw,
        PaidDraw,
        TenDraws,
        TenDrawsWithBonus,
        DrawnToday,  // it cannot be tapped
        UseGoldDie,
        UseSilverDie,
        BuyGoldDie,
        BuySilverDie,
    };

    explicit CSBtnGacha(engine::Node* drawn) : CSBtnGacha("btn_gacha.csb", drawn) {}
    bool init() override;

    std::function<void()> onTap;
    void setBtnType(BtnType type);  // with the label of that look; another one is set after it
    void setText(const std::string& text);
    void setAddupCoinUseText(const std::string& picture);
    void setBtnTextWithStepCount(int count) { setText(std::to_string(count) + "回まわす"); }
    void setSalePrice(int price);
    void setAddupSalePrice(int price);  // divided between the two kinds of coins, as it will be paid
    void disableBtn() { getButtonWick(0)->lock(); }

protected:
    CSBtnGacha(std::string file, engine::Node* drawn) : BaseCsb(std::move(file), drawn) {}

private:
    void showLabel(bool isPicture);
};
