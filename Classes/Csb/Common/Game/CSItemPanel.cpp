#include "Csb/Common/Game/CSItemPanel.h"

void CSItemPanel::setDTO(const MakeOverItemDTO& item) {
    CSMakeOverItem::setDTO(item);
    _new->setVisible(false);
    _placement->setVisible(false);
}
