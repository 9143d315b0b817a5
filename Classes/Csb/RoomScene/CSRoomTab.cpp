#include "Csb/RoomScene/CSRoomTab.h"
#include "GameManager.h"
#include "Service/Room/RoomService.h"

// Indexed by tab.
static constexpr const char *buttons[] = {"//btn_01", "//btn_02", "//btn_03"}, *looks[] = {"01", "02", "03"};

bool CSRoomTab::init() {
    BaseCsb::init();
    for (int i = 0; i < 3; ++i)
        addButton(buttons[i], [this, tapped = static_cast<ROOM::TAB>(i)] {
            if (tapped == _tab) return;
            setTab(tapped);
            engine::notify(onChangeTab, tapped);
        });
    setTab(_tab);
    return true;
}

void CSRoomTab::setTab(ROOM::TAB tab) {
    _tab = tab;
    playAnimation(looks[static_cast<int>(tab)]);
}

std::vector<MakeOverItemDTO> CSRoomTab::getItems() const {
    if (_tab == ROOM::TAB::Bg) return rooms()->getBGListForRoom();
    if (_tab == ROOM::TAB::Poster) return rooms()->getPosterListForRoom();
    return rooms()->getFurnituireListForRoom();
}
