#pragma once
#include "DataModel/VisitCharaHistoryDTO.h"
#include "Element/Ad/AdstirInfeedClient.h"
#include "Module/UI/BasePopup.h"

// Who was in a room while the player was away: what they say, how much love they brought, and what they took. Each
// visit is told once.
class CSPopupRH : public BasePopup {
public:
    explicit CSPopupRH(int roomId) : BasePopup("popup_RH.csb"), _roomId(roomId) {}
    bool init() override;

protected:
    void addBtnEvent() override {
        addButton(0, getCsb(), "//btn_close", [this] { hide(); });
    }

private:
    int _roomId;
};

// One visit.
class CSPopupRHListItem : public BaseCsb {
public:
    explicit CSPopupRHListItem(const VisitCharaHistoryDTO& visit) : BaseCsb("popup_RH_list.csb"), _visit(visit) {}
    bool init() override;

private:
    VisitCharaHistoryDTO _visit;
};

// An advertisement among them. It takes no room before it has come.
class CSPopupRHListItemInfeed : public AdstirInfeedClient {
public:
    CSPopupRHListItemInfeed() : AdstirInfeedClient("native_list.csb", "NATIVE_COME_ROOM") {}
    bool init() override;

protected:
    void updateUI(const NativeAd& ad) override;
};
