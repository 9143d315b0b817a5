#include "Csb/ARScene/CSARSelectScene.h"
#include "Csb/Common/Game/CSPopupRHChangePanel.h"
#include "GameManager.h"
#include "Module/UI/TableViewWick.h"
#include "Service/Album/ARService.h"
#include "Utils/MathUtil.h"
#include "engine/ui/ListView.h"

using namespace engine;

// For an AR photo, the player can choose tall figures from the stories ("real") or small ones from the board ("SD").
bool CSARSelectScene::init() {
    BaseCsb::init();
    addButton("//btn_Return", [this] { onTapBack(); });
    addButton("//btn_text_AR2", [this] { setTab(Tab::Real); });
    addButton("//btn_text_AR1", [this] { setTab(Tab::SD); });
    setTab(Tab::Real);
    return true;
}

// Lists the characters of a tab: those of the stories, who are tall (`Real`), or the small figures of the board.
void CSARSelectScene::setTab(Tab tab) {
    if (_tab == tab) return;
    _tab = tab;
    constexpr const char *tallFiguresOpen = "01", *smallFiguresOpen = "02";  // animations that mark the open tab
    if (tab == Tab::Real) {
        gotoEndFrameAndPause(tallFiguresOpen);
        showCharas(ARService::getStoryCharas());
    } else {
        gotoEndFrameAndPause(smallFiguresOpen);
        showCharas(ARService::getSmallFigures());
    }
}

void CSARSelectScene::showCharas(const std::vector<ARImageDTO>& charas) {
    constexpr float rowMargin = 20, columnMargin = 22, maxTilt = 2;
    auto* list = need<ListView>(getCsb(), "ListView");
    auto* grid = make<TableViewWick>();
    grid->setSize(list->size());
    grid->setMargin(rowMargin, rowMargin, columnMargin, columnMargin);  // around all cards
    grid->rowMargin = rowMargin;                                        // between the cards
    grid->columnMargin = columnMargin;
    for (const ARImageDTO& chara : charas) {
        auto* card = make<CSPopupRHChangePanel>(chara, CSCharaPanel::State::PaleWithoutNumber);
        card->setRotation(PWUtils::MathUtil::getRandomReal(-maxTilt, maxTilt));
        card->setOnSelect([this, chara] { onSelect(chara); });
        grid->pushBackCell(card, CSPopupRHChangePanel::cardSize);
    }
    grid->pack();
    list->removeAllItems();
    list->append(grid);
    list->jumpTo(/*percent=*/0);
}
