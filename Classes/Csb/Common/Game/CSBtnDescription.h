#pragma once
#include "Module/UI/BaseCsb.h"

// The buttons below an item's description, with its price or count.
class CSBtnDescription : public BaseCsb {
public:
    // Which buttons are shown.
    enum class Type {
        Buy = 1,
        Place = 2,  // for an item that the player owns
        PlaceOrSell = 3,
        Move = 4,      // for an item that is placed in a room already
        Closed = 5,    // for an item that is not for sale yet
        Exchange = 6,  // for an item that is paid for with event items
        Hidden = 8
    };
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
    void setNeedCoinCount(int count);
    void setPurchaseLocked(bool locked);
    void setVisibleCount(bool visible);
    void setCount(int count);  // "x 10", centred on the button; hidden for 1
    void setExchangeCount(int count);

private:
    Type _type;
};
