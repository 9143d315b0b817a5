#include "Csb/ARScene/CSARSelectPopupListItem.h"
#include "Csb/ARScene/ARThumb.h"
#include "Module/UI/TapGuard.h"

using namespace engine;

// Shows the character in clothes that the player can choose for an AR photo.
bool CSARSelectPopupListItem::init() {
    BaseCsb::init();
    constexpr ARThumb thumb{.figureScale = 0.4f, .figureY = -76, .pictureScale = 0.9f, .gapAboveHead = 10};
    auto* card = need<Widget>(getCsb(), "Clipping");
    thumb.show(card, _chara);
    onTapInList(card, _onSelect);
    return true;
}

void CSARSelectPopupListItem::setSelectedState(bool selected) {
    constexpr const char *framed = "03", *plain = "01";
    playAnimation(selected ? framed : plain);
}
