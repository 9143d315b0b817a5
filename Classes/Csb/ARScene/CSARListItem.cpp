#include "Csb/ARScene/CSARListItem.h"
#include "Csb/ARScene/ARThumb.h"

using namespace engine;

// A tap chooses who stands at this place in the AR photo, and the small button leaves the place empty.
bool CSARListItem::init() {
    BaseCsb::init();
    addButton("//AR_btn_close", [this] { onTapRemove(); });
    need<Widget>(getCsb(), "Clipping")->setTouchFunction([this](Widget*, TouchPhase phase) {
        if (phase == TouchPhase::Began) onSelect();
    });
    return true;
}

void CSARListItem::updateViewByDto(const ARImageDTO& chara) {
    constexpr const char* taken = "01";
    constexpr const char* empty = "02";
    constexpr ARThumb thumb{.figureScale = 0.55f, .figureY = 25, .pictureScale = 1, .gapAboveHead = 0};
    thumb.show(need(getCsb(), "Clipping"), chara);
    gotoEndFrameAndPause(chara.type == ARImageDTO::Type::Empty ? empty : taken);
}
