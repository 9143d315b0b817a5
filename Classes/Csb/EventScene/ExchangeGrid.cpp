#include "Csb/EventScene/ExchangeGrid.h"
#include "Csb/Common/Room/CSMakeOverItem.h"
#include "DataModel/Party/PlayerClothesEntity.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Module/UI/TableViewWick.h"
#include "Service/Event/EventService.h"
#include "engine/ui/Panel.h"

using namespace engine;

template <class Offer, class Fill>
static Widget* makeGrid(int eventId, const std::vector<Offer>& offers, std::function<void(const Offer&)> selected,
                        Fill fill) {
    constexpr float width = 640, margin = 10, side = 20;
    constexpr Size cellSize{180, 212};
    const std::string plate = events()->getEventInfo(eventId).exchange_ticket_line_image;
    auto* grid = make<TableViewWick>();
    grid->rowMargin = grid->columnMargin = margin;
    grid->setSize({width, 0});
    grid->setBackground({255, 255, 255});
    float beside = (width - 3 * cellSize.width - 2 * margin) / 2;
    grid->setMargin(side, side, beside, beside);
    for (const Offer& offer : offers) {
        auto* cell = make<CSMakeOverItem>();
        cell->setName("item_node_name");
        fill(cell, offer);
        cell->gotoStartFrameAndPause("list_01");
        cell->setEventExchangeView(offer.furniture_L_ticket, plate);
        cell->onSelect = [offer, selected](const MakeOverItemDTO&) { selected(offer); };
        grid->pushBackCell(cell, cellSize);
    }
    return grid;
}

Widget* ExchangeGrid::ofClothes(int eventId, std::function<void(const EventExchangeClothesDTO&)> selected) {
    return makeGrid(eventId, events()->getEventExchangeClothesList(eventId), std::move(selected),
                    [](CSMakeOverItem* cell, const EventExchangeClothesDTO& offer) {
                        cell->initUIByType(offer.item_type, 0, {}, offer.clothes);
                        auto stampIfOwned = [cell, clothes = offer.clothes.id] {
                            cell->setCompleteUI(game()->_playerClothesMap.has(clothes));
                        };
                        stampIfOwned();
                        cell->listen(GameEvent::updateDollTicketCount, stampIfOwned);
                    });
}

Widget* ExchangeGrid::ofDolls(int eventId, std::function<void(const EventExchangeItemDTO&)> selected) {
    return makeGrid(eventId, events()->getEventExchangeFurnitureList(eventId), std::move(selected),
                    [](CSMakeOverItem* cell, const EventExchangeItemDTO& offer) { cell->setDTO(offer.furnitureS); });
}
