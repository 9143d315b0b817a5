#pragma once
#include "DataModel/Album/ARImageDTO.h"
#include "DataModel/Room/VisitCharaHistoryDTO.h"
#include "Module/UI/BaseCsb.h"

// One past visit: who it was, what she says, the love that she brought and the money that she took.
class CSPopupRHListItem : public BaseCsb {
public:
    explicit CSPopupRHListItem(const VisitCharaHistoryDTO& visit) : BaseCsb("popup_RH_list.csb"), _visit(visit) {}
    bool init() override;

private:
    void showTraveller();
    void showGuest();
    void showVisitor(const ARImageDTO& who, engine::Color color);

    VisitCharaHistoryDTO _visit;
};
