#pragma once
#include "DataModel/Album/ARImageDTO.h"
#include "DataModel/Room/VisitCharaHistoryDTO.h"
#include "Module/UI/BaseCsb.h"

class CSPopupRHListItem : public BaseCsb {
public:
    explicit CSPopupRHListItem(const VisitCharaHistoryDTO& visit) : BaseCsb("popup_RH_list.csb"), _visit(visit) {}
    bool init() override;

private:
    void showChara();
    void showSubChara();
    void showVisitor(const ARImageDTO& visitor, engine::Color color);

    VisitCharaHistoryDTO _visit;
};
