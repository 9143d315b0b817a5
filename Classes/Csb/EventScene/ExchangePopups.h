#pragma once
#include "Csb/Common/CSBtnDescription.h"
#include "DataModel/EventExchangeClothesDTO.h"
#include "DataModel/EventExchangeItemDTO.h"
#include "Module/UI/BasePopup.h"

// Where doll tickets buy what an event has left behind. Each asks before it sells, and stays open for more.

class CSPopupExchangeClothes : public BasePopup {
public:
    explicit CSPopupExchangeClothes(EventExchangeClothesDTO offer)
        : BasePopup("popup_event_Description2.csb"), _offer(std::move(offer)) {}
    bool init() override;

protected:
    void addBtnEvent() override;

private:
    void update();

    EventExchangeClothesDTO _offer;
    CSBtnDescription* _button = nullptr;
};

// A doll comes in two sizes, each with its own price.
class CSPopupExchangeFurniture : public BasePopup {
public:
    explicit CSPopupExchangeFurniture(EventExchangeItemDTO offer)
        : BasePopup("popup_event_Description.csb"), _offer(std::move(offer)) {}
    bool init() override;

protected:
    void addBtnEvent() override;

private:
    void update();

    EventExchangeItemDTO _offer;
    CSBtnDescription *_large = nullptr, *_small = nullptr;
};
