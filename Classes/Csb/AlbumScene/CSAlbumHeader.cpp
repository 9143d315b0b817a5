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

// Says whose page of the album is open. All sub characters share one page.
bool CSAlbumHeader::init() {
    BaseCsb::init();
    constexpr const char *oneName = "01", *namesOfSubCharas = "02";
    if (_chara == allSubCharas) {
        gotoStartFrameAndPause(namesOfSubCharas);
        return true;
    }
    gotoStartFrameAndPause(oneName);
    const bool isInParty = _chara <= StoryCharaSeqDTO::lastOfParty;
    if (isInParty)
        showPartyMember(AlbumService::convertToCharaType(_chara));
    else
        showOnlyName();
    return true;
}

void CSAlbumHeader::showPartyMember(CharaType chara) {
    const CharaDTO& info = game()->getPlayerCharaInfo(chara);
    need<Sprite>(getCsb(), "node/name")->setPicture(pictureFolderOf(chara) + "CharaSelect_name.png");

    const CharaColors colours = colorsOf(chara);
    auto* level = need<Text>(getCsb(), "node/Text_01");
    level->setText(std::to_string(info.trip_level));
    auto* levelCaption = need<Text>(getCsb(), "node/Text_Lv");
    for (Text* text : {levelCaption, level})
        recolor(text, {.letters = colours.light, .outline = colours.strong, .shadow = colours.strong});
    auto* missingExperience = need<Text>(getCsb(), "node/Text_02");
    missingExperience->setText(sugoroku()->getLevelUpHintText(info));  // at the highest level, the text says so
    missingExperience->setTextColor(colours.light);
    need(getCsb(), "node/Text_Lv/hint_ground")->setColor(colours.dark);
    addRewardButton(chara);
}

// The button lists the rewards for the character's levels. It stands right behind the level's number, whose width
// varies.
void CSAlbumHeader::addRewardButton(CharaType chara) {
    constexpr float gap = 14;
    const std::string picture = pictureFolderOf(chara) + "btn_reward.png";
    const Rect level = need(getCsb(), "node/Text_01")->boundingBox();
    auto* button = need<Button>(getCsb(), "node/btn_reward");
    button->setPictures(picture, /*pressed=*/picture);
    button->setX(level.x + level.width + gap);
    addButton("//btn_reward", [this, chara] { openPopup(this, make<CSPopupCharaReward>(chara)); });
}

// The character's id, except that the pictures of sub characters are in the order of SubCharaType.
static int getNamePictureNumber(int storyChara) {
    const bool isSubChara = storyChara <= StoryCharaSeqDTO::lastSubChara;
    if (!isSubChara) return storyChara;
    constexpr int firstSubChara = StoryCharaSeqDTO::lastOfParty + 1;
    return firstSubChara + static_cast<int>(AlbumService::convertToSubCharaType(storyChara));
}

void CSAlbumHeader::showOnlyName() {
    for (const char* name : {"node/Text_Lv", "node/Text_01", "node/Text_02", "node/btn_reward"})
        need(getCsb(), name)->setVisible(false);
    const std::string number = padded(getNamePictureNumber(_chara), /*digits=*/2);
    need<Sprite>(getCsb(), "node/name")->setPicture("material/CharaSelect/sub_chara/name_" + number + ".png");
}
