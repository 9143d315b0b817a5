#include "Csb/ARScene/CSARSelectScene.h"
#include "Csb/Common/Game/CSPopupRHChangePanel.h"
#include "GameManager.h"
#include "Module/UI/TableViewWick.h"
#include "Service/Album/ARService.h"
#include "Utils/MathUtil.h"
#include "engine/ui/ListView.h"

using namespace engine;

bool CSARSelectScene::init() {
    BaseCsb::init();
    addButton("//btn_Return", [this] { onTapBack(); });
    addButton("//btn_text_AR2", [this] { setTab(Tab::Real); });
    addButton("//btn_text_AR1", [this] { setTab(Tab::SD); });
    setTab(Tab::Real);
    return true;
}

void CSARSelectScene::setTab(Tab tab) {
    if (std::exchange(_tab, tab) == tab) return;
    gotoEndFrameAndPause(tab == Tab::Real ? "01" : "02");

    auto* list = need<ListView>(getCsb(), "ListView");
    auto* grid = make<TableViewWick>();
    grid->setSize(list->size());
    grid->setMargin(20, 20, 22, 22);
    grid->rowMargin = 20;
    grid->columnMargin = 22;
    for (const ARImageDTO& who : tab == Tab::Real ? ARService::getStoryCharas() : ARService::getSmallFigures()) {
        auto* card = make<CSPopupRHChangePanel>(who, CSCharaPanel::State::WithoutNumber2);
        card->setRotation(PWUtils::MathUtil::getRandomReal(-2.f, 2.f));
        card->setOnSelect([this, who] { onSelect(who); });
        grid->pushBackCell(card, CSPopupRHChangePanel::cardSize);
    }
    grid->pack();
    list->removeAllItems();
    list->append(grid);
    list->jumpTo(0);
}
