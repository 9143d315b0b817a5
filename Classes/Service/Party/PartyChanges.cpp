#include "Service/Party/PartyChanges.h"
#include "DataModel/Party/CharaDTO.h"
#include "GameManager.h"
#include "Service/Dungeon/DungeonService.h"
#include "Service/Event/EventService.h"

// Applies a change to the character in the party that is in play. An event's board has a party of its own.
template <class Change> static void changeMember(CharaType chara, Change change) {
    const bool isOnEventBoard = events()->getIsEventMapMode();
    if (isOnEventBoard) {
        auto party = events()->getPlayerEventCharaInfo();
        for (PlayerEventCharaEntity& member : party)
            if (member.id == idOf(chara)) change(member);
        events()->setPlayerEventCharaInfo(party);
    } else {
        CharaDTO* member = game()->findPlayerChara(chara);
        if (member) change(*member);
    }
}

void PartyChanges::place(CharaType chara, int place, bool isActive) {
    const bool canChooseParty = !dungeon()->isInDungeonMap();  // in a dungeon, every character that is free travels
    changeMember(chara, [=](auto& member) {
        member.pos = place;
        if (canChooseParty) member.state = isActive;
    });
}

void PartyChanges::dress(CharaType chara, int clothesId) {
    changeMember(chara, [=](auto& member) { member.clothes_id = clothesId; });
}
