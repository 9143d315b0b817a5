#pragma once
#include "Module/UI/BaseCsb.h"

// The button that carries a price: it draws from gachas, and pays for whatever else costs coins or dice.
class CSBtnGacha : public BaseCsb {
public:
    // What a tap is for. Each has its own look in the layout.
    enum class BtnType {
        BuyCoins = 0,  // the player has too few
        Buy = 1,
        UseGoldDie = 5,
        UseSilverDie = 6,
        BuyGoldDie = 7,
        BuySilverDie = 8,
        Waiting = 9,  // for the counts of coins; it cannot be tapped
        PaidDraw = 11,
        Draw = 13,
        TenDraws = 14,
        Pay = 15,  // with both kinds of coins; setText() says for what
        PayMore = 16,
        DailyDraw = 17,
        DrawnToday = 18,  // it cannot be tapped
        TenDrawsWithBonus = 19,
    };

    explicit CSBtnGacha(engine::Node* drawn) : CSBtnGacha("btn_gacha.csb", drawn) {}
    bool init() override;

    std::function<void()> onTap;
    void setBtnType(BtnType type);
    void setText(const std::string& text);
    void setSalePrice(int price);
    void setAddupSalePrice(int price);  // divided between the two kinds of coins, as it will be paid
    void disableBtn() { getButtonWick(0)->lock(); }

protected:
    CSBtnGacha(std::string file, engine::Node* drawn) : BaseCsb(std::move(file), drawn) {}
};

// The same, small enough for three of them side by side.
class CSBtnGachaSmall : public CSBtnGacha {
public:
    explicit CSBtnGachaSmall(engine::Node* drawn) : CSBtnGacha("btn_gacha2.csb", drawn) {}
};
