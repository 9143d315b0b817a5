#pragma once
#include "DataModel/Album/ARImageDTO.h"
#include "DataModel/Room/VisitCharaHistoryDTO.h"
#include "Module/UI/BaseCsb.h"

// A past visit in the visit history: the character, a comment, the love earned by the visit, and the money taken.
class CSPopupRHListItem : public BaseCsb {
public:
    explicit CSPopupRHListItem(const VisitCharaHistoryDTO& visit) : BaseCsb("popup_RH_list.csb"), _visit(visit) {}
    bool init() override;

private:
    void showChara();     // shows a character, and the love that the visit has earned
    void showSubChara();  // shows a sub character
    void showVisitor(const ARImageDTO& visitor, engine::Color color);  // shows the figure, and the name in this colour

    VisitCharaHistoryDTO _visit;
};
