#include "Service/Party/PartyChanges.h"
#include "DataModel/Party/CharaDTO.h"
#include "GameManager.h"
#include "Service/Dungeon/DungeonService.h"
#include "Service/Event/EventService.h"

// Event boards have a party of their own: there, `change` gets a PlayerEventCharaEntity, and on the main board a
// CharaDTO.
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

// Sets a character's position in the order of the party, and whether the character travels or rests.
void PartyChanges::place(CharaType chara, int position, bool travels) {
    // In a dungeon, nobody can rest: the player only chooses the order.
    const bool canRest = !dungeon()->isInDungeonMap();
    changeMember(chara, [=](auto& member) {
        member.pos = position;
        if (canRest) member.state = travels;  // true: travels; false: rests
    });
}

void PartyChanges::dress(CharaType chara, int clothesId) {
    changeMember(chara, [=](auto& member) { member.clothes_id = clothesId; });
}
