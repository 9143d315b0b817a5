#pragma once
#include "Module/UI/BaseCsb.h"

// The buttons below an item's description, with its price or count.
class CSBtnDescription : public BaseCsb {
public:
    // Which buttons are shown, and for what kind of item.
    enum class Type {
        Buy = 1,
        Place = 2,        // the player owns the item
        PlaceOrSell = 3,  // the player owns several copies
        Move = 4,         // all copies are placed in rooms already
        Closed = 5,       // the item is not for sale yet
        Exchange = 6,     // it is paid for with an event's tickets
        Hidden = 8
    };
    enum class BtnExchangeType { Large, Small, Buy };  // events offer furniture in two sizes; clothes use Buy

    CSBtnDescription(Type type, engine::Node* layoutNode) : BaseCsb("btn_Description.csb", layoutNode), _type(type) {}
    bool init() override;

    std::function<void()> onTap, onTapSale;
    void show() { getCsb()->setVisible(true); }
    void hide();
    void setType(Type type);                             // chooses the visible buttons
    void setSaleBtnEnabled(bool enabled);                // locks or unlocks the button that sells the item
    void setLockBtn(BtnExchangeType type);               // locks the button that exchanges the item
    void setExchangeBtnImage(BtnExchangeType type);      // labels the button that exchanges the item
    void setExchangeTicket(const std::string& picture);  // shows the event's ticket beside the price
    void setNeedTicketCount(int price);                  // writes the price in tickets
    void setNeedCoinCount(int price);                    // writes the price in coins
    void setPurchaseLocked(bool locked);                 // dims a price that the player cannot pay
    void setVisibleCount(bool visible);                  // shows or hides how many the player owns
    void setCount(int ownedCount);                       // writes how many the player owns, if more than one
    void setExchangeCount(int ownedCount);               // writes how many the player owns, even none

private:
    Type _type;
};
