#include "Csb/EventScene/ExchangeGrid.h"
#include "Csb/Common/Room/CSMakeOverItem.h"
#include "DataModel/Party/PlayerClothesEntity.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Module/UI/TableViewWick.h"
#include "Service/Event/EventService.h"
#include "engine/ui/Panel.h"

using namespace engine;

// Makes a grid with a cell for each offer, in rows of three. `showOffer(cell, offer)` adds the picture to a cell.
template <class Offer, class ShowOffer>
static Widget* makeGrid(int eventId, const std::vector<Offer>& offers, std::function<void(const Offer&)> onSelected,
                        ShowOffer showOffer) {
    constexpr const char* lookWithPrice = "list_01";  // an animation of the cell
    constexpr int columns = 3;
    constexpr float width = 640, spacing = 10, verticalMargin = 20;
    constexpr Size cellSize{180, 212};
    constexpr float horizontalMargin = (width - columns * cellSize.width - (columns - 1) * spacing) / 2;
    const std::string priceBackground = events()->getEventInfo(eventId).exchange_ticket_line_image;
    auto* grid = make<TableViewWick>();
    grid->rowMargin = spacing;
    grid->columnMargin = spacing;
    grid->setSize({width, 0});  // the height grows with each added cell
    grid->setBackground({255, 255, 255});
    grid->setMargin(verticalMargin, verticalMargin, horizontalMargin, horizontalMargin);
    for (const Offer& offer : offers) {
        auto* cell = make<CSMakeOverItem>();
        cell->setName("item_node_name");
        showOffer(cell, offer);
        cell->gotoStartFrameAndPause(lookWithPrice);
        const int price = offer.furniture_L_ticket;  // of clothes or of a large doll
        cell->setEventExchangeView(price, priceBackground);
        cell->onSelect = [offer, onSelected](const MakeOverItemDTO&) { onSelected(offer); };
        grid->pushBackCell(cell, cellSize);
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

Widget* ExchangeGrid::ofClothes(int eventId, std::function<void(const EventExchangeClothesDTO&)> onSelected) {
    return makeGrid(eventId, events()->getEventExchangeClothesList(eventId), std::move(onSelected), showClothes);
}

Widget* ExchangeGrid::ofDolls(int eventId, std::function<void(const EventExchangeItemDTO&)> onSelected) {
    return makeGrid(eventId, events()->getEventExchangeFurnitureList(eventId), std::move(onSelected), showDoll);
}
