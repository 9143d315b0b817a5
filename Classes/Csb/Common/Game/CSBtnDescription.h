#pragma once
#include "Module/UI/BaseCsb.h"

// The buttons below an item's description, with its price or count.
class CSBtnDescription : public BaseCsb {
public:
    // Which buttons are shown. Buy: not owned. Place, PlaceOrSell: owned. Move: already placed. Closed: not for sale
    // yet. Exchange: offered in an exchange.
    enum class Type { Buy = 1, Place = 2, PlaceOrSell = 3, Move = 4, Closed = 5, Exchange = 6, Hidden = 8 };
    enum class BtnExchangeType { Large, Small, Buy };

    CSBtnDescription(Type type, engine::Node* drawn) : BaseCsb("btn_Description.csb", drawn), _type(type) {}
    bool init() override;

    std::function<void()> onTap, onTapSale;
    void show() { getCsb()->setVisible(true); }
    void hide();
    void setType(Type type);
    void setSaleBtnEnabled(bool enabled);
    void setLockBtn(BtnExchangeType type);
    void setExchangeBtnImage(BtnExchangeType type);
    void setExchangeTicket(const std::string& picture);
    void setNeedTicketCount(int count);
    void setNeedCoinCount(int count);  // the price is in coins
    void setPurchaseLocked(bool locked);
    void setVisibleCount(bool visible);
    void setCount(int count);  // "x 10", centred on the button; hidden for 1
    void setExchangeCount(int count);

private:
    Type _type;
};
