#include "Csb/AlbumScene/CSAlbumHeader.h"
#include "Csb/Common/Party/CSPopupCharaReward.h"
#include "Csb/Common/Party/CharaColors.h"
#include "DataModel/Story/StoryCharaSeqDTO.h"
#include "GameManager.h"
#include "Service/Album/AlbumService.h"
#include "Service/Board/SugorokuService.h"
#include "Utils/StringUtil.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Text.h"

using namespace engine;
using PWUtils::StringUtil::padded;

bool CSAlbumHeader::init() {
    BaseCsb::init();
    constexpr const char* oneChara = "01";
    constexpr const char* subCharas = "02";  // an animation of the layout, which names all of them
    if (_chara == allSubCharas) {
        gotoStartFrameAndPause(subCharas);
        return true;
    }
    gotoStartFrameAndPause(oneChara);
    const bool isTraveller = _chara <= StoryCharaSeqDTO::lastOfParty;
    if (isTraveller)
        showTraveller(AlbumService::convertToCharaType(_chara));
    else
        showOnlyName();
    return true;
}

void CSAlbumHeader::showTraveller(CharaType chara) {
    const CharaDTO& info = game()->getPlayerCharaInfo(chara);
    const std::string folder = picturesOf(chara);
    need<Sprite>(getCsb(), "node/name")->setPicture(folder + "CharaSelect_name.png");

    const CharaColors colours = colorsOf(chara);
    auto* level = need<Text>(getCsb(), "node/Text_01");
    level->setText(std::to_string(info.trip_level));
    for (Text* text : {need<Text>(getCsb(), "node/Text_Lv"), level})
        recolor(text, colours.background, colours.bar, colours.bar);
    auto* hint = need<Text>(getCsb(), "node/Text_02");
    hint->setText(sugoroku()->getLevelUpHintText(info));
    hint->setTextColor(colours.background);
    need(getCsb(), "node/Text_Lv/hint_ground")->setColor(colours.ground);

    constexpr float gap = 14;
    auto* reward = need<Button>(getCsb(), "node/btn_reward");
    reward->setPictures(folder + "btn_reward.png", folder + "btn_reward.png");
    reward->setX(level->boundingBox().x + level->boundingBox().width + gap);
    addButton("//btn_reward", [this, chara] { openPopup(this, make<CSPopupCharaReward>(chara)); });
}

void CSAlbumHeader::showOnlyName() {
    for (const char* name : {"node/Text_Lv", "node/Text_01", "node/Text_02", "node/btn_reward"})
        need(getCsb(), name)->setVisible(false);
    // The pictures of the names are numbered like the story characters, but the sub characters are in the order of
    // SubCharaType.
    const bool isSubChara = _chara <= StoryCharaSeqDTO::lastSubChara;
    constexpr int firstSubChara = StoryCharaSeqDTO::lastOfParty + 1;
    const int pictureNumber =
        isSubChara ? firstSubChara + static_cast<int>(AlbumService::convertToSubCharaType(_chara)) : _chara;
    need<Sprite>(getCsb(), "node/name")
        ->setPicture("material/CharaSelect/sub_chara/name_" + padded(pictureNumber, 2) + ".png");
}
