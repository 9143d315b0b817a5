#include "Csb/CasinoScene/CSCasinoGameList.h"
#include "Csb/CasinoScene/CSCasinoGameSlot.h"
#include "GameManager.h"
#include "Service/Casino/CasinoService.h"

using namespace engine;

bool CSCasinoGameList::init() {
    BaseCsb::init();
    _pages = need<PageView>(getCsb(), "PageView_1");
    for (const CasinoCostEntity& game : casino()->getCasinoGameList()) {
        if (game.type != CasinoService::slotGame) continue;  // only a newer version of the app has this game
        auto* slot = make<CSCasinoGameSlot>();
        slot->onTapPlay = [this](bool hasPaid) { onTapPlay(hasPaid); };
        _pages->append(slot);
    }
    addButton("//btn_casino_arrow_01", [this] { turnPage(-1); });
    addButton("//btn_casino_arrow_02", [this] { turnPage(1); });
    for (const char* arrow : {"//btn_casino_arrow_01", "//btn_casino_arrow_02"})
        getButton(arrow)->setVisible(_pages->count() > 1);
    return true;
}

void CSCasinoGameList::turnPage(int step) {
    const int page = _pages->currentPage() + step;
    const bool exists = page >= 0 && page < _pages->count();
    if (exists) _pages->scrollToPage(page);
}
