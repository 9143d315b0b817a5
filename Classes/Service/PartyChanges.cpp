#include "Service/PartyChanges.h"
#include "GameManager.h"
#include "Service/EventService.h"

template <class Change> static void changeMember(CharaType chara, Change change) {
    auto* game = GameManager::getInstance();
    EventService* events = game->getEventSvc();
    if (!events->getIsEventMapMode()) return change(game->getPlayerCharaInfo(chara));
    auto party = events->getPlayerEventCharaInfo();
    for (auto& member : party)
        if (member.id == static_cast<int>(chara) + 1) change(member);
    events->setPlayerEventCharaInfo(party);
}

void PartyChanges::place(CharaType chara, int place, bool isActive) {
    changeMember(chara, [=](auto& member) {
        member.pos = place;
        member.state = isActive;
    });
}

void PartyChanges::dress(CharaType chara, int clothesId) {
    changeMember(chara, [=](auto& member) { member.clothes_id = clothesId; });
}
