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
    if (_tab == tab) return;
    _tab = tab;
    constexpr const char* realTab = "01";  // animations of the layout
    constexpr const char* smallTab = "02";
    gotoEndFrameAndPause(tab == Tab::Real ? realTab : smallTab);

    constexpr float rowMargin = 20, columnMargin = 22;
    auto* list = need<ListView>(getCsb(), "ListView");
    auto* grid = make<TableViewWick>();
    grid->setSize(list->size());
    grid->setMargin(rowMargin, rowMargin, columnMargin, columnMargin);
    grid->rowMargin = rowMargin;
    grid->columnMargin = columnMargin;
    const auto charas = tab == Tab::Real ? ARService::getStoryCharas() : ARService::getSmallFigures();
    for (const ARImageDTO& chara : charas) {
        auto* card = make<CSPopupRHChangePanel>(chara, CSCharaPanel::State::WithoutNumber2);
        card->setRotation(PWUtils::MathUtil::getRandomReal(-2.f, 2.f));
        card->setOnSelect([this, chara] { onSelect(chara); });
        grid->pushBackCell(card, CSPopupRHChangePanel::cardSize);
    }
    grid->pack();
    list->removeAllItems();
    list->append(grid);
    list->jumpTo(0);
}
