#include "Csb/RoomScene/CSPopupRH.h"
#include "Csb/RoomScene/CSPopupRHListItem.h"
#include "Csb/RoomScene/CSPopupRHListItemInfeed.h"
#include "GameManager.h"
#include "Service/Room/RoomService.h"
#include "engine/ui/ListView.h"

using namespace engine;

// Lists who has visited the room while the player was away.
void CSPopupRH::show(std::function<void()> shown) {
    auto* list = need<ListView>(getCsb(), "Goal_popup_BG/ListView");
    for (const VisitCharaHistoryDTO& visit : rooms()->getVisitCharaHistoryList(_roomId)) {
        list->append(make<CSPopupRHListItem>(visit));
        const bool isFirst = list->count() == 1;
        if (isFirst) list->append(make<CSPopupRHListItemInfeed>());  // an ad that looks like another visit
    }
    BasePopup::show(std::move(shown));
}
