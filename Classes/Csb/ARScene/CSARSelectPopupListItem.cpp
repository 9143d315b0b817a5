#include "Csb/ARScene/CSARSelectPopupListItem.h"
#include "Csb/ARScene/ARThumb.h"
#include "Module/UI/TapGuard.h"

using namespace engine;

// Shows the character in these clothes, with a size and position that fit this popup's small cards.
bool CSARSelectPopupListItem::init() {
    BaseCsb::init();
    constexpr ARThumb thumb{.figureScale = 0.4f, .figureY = -76, .pictureScale = 0.9f, .gapAboveHead = 10};
    auto* card = need<Widget>(getCsb(), "Clipping");
    thumb.show(card, _chara);
    onTapInList(card, _onSelect);  // only a tap selects the card; a drag scrolls the list
    return true;
}

void CSARSelectPopupListItem::setSelectedState(bool selected) {
    constexpr const char *framed = "03", *plain = "01";  // names of animations in the layout
    playAnimation(selected ? framed : plain);
}
