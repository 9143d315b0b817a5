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

// Makes a white grid with room for three cells in a row. Its height grows with each added cell.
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

// Makes a grid with a cell for each offer: its picture and its price in doll tickets. `showPicture` is showDoll() or
// showClothes(), depending on what `offers` are.
static Widget* makeGrid(int eventId, const auto& offers, const auto& onSelected, auto showPicture) {
    constexpr const char* lookWithPrice = "list_01";  // this animation of the cell shows the price
    const std::string priceBackground = events()->getEventInfo(eventId).exchange_ticket_line_image;
    TableViewWick* grid = makeEmptyGrid();
    for (const auto& offer : offers) {
        auto* cell = make<CSMakeOverItem>();
        cell->setName("item_node_name");
        showPicture(cell, offer);
        cell->gotoStartFrameAndPause(lookWithPrice);
        const int price = offer.furniture_L_ticket;  // this column holds the price of clothes, too
        cell->setEventExchangeView(price, priceBackground);
        cell->onSelect = [offer, onSelected](const MakeOverItemDTO&) { onSelected(offer); };
        grid->pushBackCell(cell, offerCellSize);
    }
    return grid;
}

// Clothes can be bought only once. So the cell gets a stamp when the player owns them.
static void showClothes(CSMakeOverItem* cell, const EventExchangeClothesDTO& offer) {
    cell->initUIByType(offer.item_type, /*count=*/0, /*item=*/{}, offer.clothes);
    auto stampIfOwned = [cell, clothes = offer.clothes.id] {
        cell->setCompleteUI(game()->_playerClothesMap.has(clothes));
    };
    stampIfOwned();
    cell->listen(GameEvent::ownedChanged, stampIfOwned);
}

static void showDoll(CSMakeOverItem* cell, const EventExchangeItemDTO& offer) { cell->setDTO(offer.furnitureS); }

Widget* ExchangeGrid::createClothesGrid(int eventId, std::function<void(const EventExchangeClothesDTO&)> onSelected) {
    return makeGrid(eventId, events()->getEventExchangeClothesList(eventId), onSelected, showClothes);
}

Widget* ExchangeGrid::createDollGrid(int eventId, std::function<void(const EventExchangeItemDTO&)> onSelected) {
    return makeGrid(eventId, events()->getEventExchangeFurnitureList(eventId), onSelected, showDoll);
}
