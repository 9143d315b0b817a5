#include "Csb/Common/Game/CSItemPanel.h"

void CSItemPanel::setDTO(const MakeOverItemDTO& item) {
    CSMakeOverItem::setDTO(item);
    _newMark->setVisible(false);
    _inUseMark->setVisible(false);
}
