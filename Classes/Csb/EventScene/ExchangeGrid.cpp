#include "Csb/EventScene/ExchangeGrid.h"
#include "Csb/Common/Room/CSMakeOverItem.h"
#include "DataModel/Party/PlayerClothesEntity.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Module/UI/TableViewWick.h"
#include "Service/Event/EventService.h"
#include "engine/ui/Panel.h"

using namespace engine;

static constexpr Size offerCellSize{180, 212};

// For the clothes or dolls that an event sells. Each row of cells makes it higher.
static TableViewWick* makeEmptyGrid() {
    constexpr int columns = 3;
    constexpr float width = 640, spacing = 10, verticalMargin = 20;
    constexpr float widthOfCells = columns * offerCellSize.width + (columns - 1) * spacing;
    constexpr float horizontalMargin = (width - widthOfCells) / 2;
    auto* grid = make<TableViewWick>();
    grid->rowMargin = spacing;
    grid->columnMargin = spacing;
    grid->setSize({width, 0});
    grid->setBackground({255, 255, 255});
    grid->setMargin(verticalMargin, verticalMargin, horizontalMargin, horizontalMargin);
    return grid;
}

static CSMakeOverItem* makeCell() {
    auto* cell = make<CSMakeOverItem>();
    cell->setName("item_node_name");  // tests find the cells by this name
    return cell;
}

static void showClothes(CSMakeOverItem* cell, const EventExchangeClothesDTO& offer) {
    cell->initUIByType(offer.item_type, /*count=*/0, /*item=*/{}, offer.clothes);
    // Clothes can be bought only once.
    auto stampIfOwned = [cell, clothes = offer.clothes.id] {
        cell->setCompleteUI(game()->_playerClothesMap.has(clothes));
    };
    stampIfOwned();
    cell->listen(GameEvent::ownedChanged, stampIfOwned);
}

// Call this when the cell has got its item: initUIByType() would hide the price again, and setDTO() could show the mark
// "new", which is removed here.
static void showPrice(CSMakeOverItem* cell, const EventExchangeItemEntity& offer) {
    constexpr const char* lookWithPrice = "list_01";
    const int price = offer.furniture_L_ticket;  // this column holds the price of clothes, too
    cell->gotoStartFrameAndPause(lookWithPrice);
    cell->setEventExchangeView(price, events()->getEventInfo(offer.event_id).exchange_ticket_line_image);
}

Widget* ExchangeGrid::createClothesGrid(int eventId, std::function<void(const EventExchangeClothesDTO&)> onSelected) {
    TableViewWick* grid = makeEmptyGrid();
    for (const EventExchangeClothesDTO& offer : events()->getEventExchangeClothesList(eventId)) {
        CSMakeOverItem* cell = makeCell();
        showClothes(cell, offer);
        showPrice(cell, offer);
        cell->onSelect = [offer, onSelected](const MakeOverItemDTO&) { onSelected(offer); };
        grid->pushBackCell(cell, offerCellSize);
    }
    return grid;
}

// Each doll comes in two sizes, of which the list shows the small one.
Widget* ExchangeGrid::createDollGrid(int eventId, std::function<void(const EventExchangeItemDTO&)> onSelected) {
    TableViewWick* grid = makeEmptyGrid();
    for (const EventExchangeItemDTO& offer : events()->getEventExchangeFurnitureList(eventId)) {
        CSMakeOverItem* cell = makeCell();
        cell->setDTO(offer.furnitureS);
        showPrice(cell, offer);
        cell->onSelect = [offer, onSelected](const MakeOverItemDTO&) { onSelected(offer); };
        grid->pushBackCell(cell, offerCellSize);
    }
    return grid;
}
