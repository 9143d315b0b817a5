#include "Service/Party/PartyChanges.h"
#include "DataModel/Party/CharaDTO.h"
#include "GameManager.h"
#include "Service/Dungeon/DungeonService.h"
#include "Service/Event/EventService.h"

template <class Change> static void changeMember(CharaType chara, Change change) {
    if (!events()->getIsEventMapMode()) {
        if (CharaDTO* member = game()->findPlayerChara(chara)) change(*member);
        return;
    }
    auto party = events()->getPlayerEventCharaInfo();
    for (auto& member : party)
        if (member.id == idOf(chara)) change(member);
    events()->setPlayerEventCharaInfo(party);
}

void PartyChanges::place(CharaType chara, int place, bool isActive) {
    const bool isChosen = !dungeon()->isInDungeonMap();  // in a dungeon, the player cannot choose who travels
    changeMember(chara, [=](auto& member) {
        member.pos = place;
        if (isChosen) member.state = isActive;
    });
}

void PartyChanges::dress(CharaType chara, int clothesId) {
    changeMember(chara, [=](auto& member) { member.clothes_id = clothesId; });
}
