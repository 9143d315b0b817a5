#include "Csb/AlbumScene/CSAlbumHeader.h"
#include "Csb/CharaSelectScene/CSCharaName.h"
#include "DataModel/StoryCharaSeqDTO.h"
#include "Service/AlbumService.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSAlbumHeader::init() {
    BaseCsb::init();
    constexpr int partySize = 6;
    bool isInParty = _chara <= partySize;
    need(getCsb(), "node")->setVisible(!isInParty);
    auto* name = addPart<CSCharaName>(this, need(getCsb(), "node_name"));
    name->getCsb()->setVisible(isInParty);
    if (isInParty)
        name->updateUI(AlbumService::convertToCharaType(_chara));
    else
        need<Text>(getCsb(), "node/name")->setText(StoryCharaSeqDTO(_chara, 1).name);
    return true;
}
