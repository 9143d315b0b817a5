#include "Csb/ARScene/CSARSelectPopupListItem.h"
#include "Csb/ARScene/ARThumb.h"
#include "Module/UI/TapGuard.h"

using namespace engine;

bool CSARSelectPopupListItem::init() {
    BaseCsb::init();
    constexpr ARThumb thumb{.figureScale = 0.4f, .figureY = -76, .pictureScale = 0.9f, .pictureDrop = 10};
    auto* window = need<Widget>(getCsb(), "Clipping");
    thumb.show(window, _who);
    onTapInList(window, _onSelect);
    return true;
}
