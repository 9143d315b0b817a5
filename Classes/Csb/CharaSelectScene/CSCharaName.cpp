#include "Csb/CharaSelectScene/CSCharaName.h"
#include "Csb/Common/Party/CSPopupCharaReward.h"
#include "Csb/Common/Party/CharaColors.h"
#include "GameManager.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Event/CollaborationService.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSCharaName::init() {
    BaseCsb::init();
    _experienceBar = addPart<CSGoalBar>(this, need(getCsb(), "nameBG_01/node_bar"));
    addButton("//btn_reward", [this] { showRewards(); });
    return true;
}

void CSCharaName::updateUI(CharaType chara) {
    _chara = chara;
    const CharaDTO& info = game()->getPlayerCharaInfo(chara);
    auto* levelCaption = need<Text>(getCsb(), "nameBG_01/Text_Lv");
    auto* level = need<Text>(getCsb(), "nameBG_01/Text_01");
    auto* missingExperience = need<Text>(getCsb(), "nameBG_01/Text_02");
    level->setText(std::to_string(info.trip_level));
    missingExperience->setText(sugoroku()->getLevelUpHintText(info));  // at the highest level, the text says so
    _experienceBar->updateUI(info);
    showCharaPictures();

    auto colours = colorsOf(chara);
    for (Text* text : {levelCaption, level})
        recolor(text, {.letters = colours.light, .outline = colours.strong, .shadow = colours.strong});
    missingExperience->setTextColor(colours.light);
}

// In the clothes of a collaborating brand, a character plays one of the brand's roles, and has the role's name.
static std::string getNamePicture(CharaType chara) {
    const int collaborationId = collaboration()->getCollaboIdIfCollaboClothesId(idOf(chara));
    const bool playsAnother = collaborationId != 0;
    if (playsAnother) return collaboration()->getCollaboCharaNameImagePath(idOf(chara), collaborationId);
    return pictureFolderOf(chara) + "CharaSelect_name.png";
}

// The name and what surrounds it are pictures in the character's colours. Some clothes bring another name.
void CSCharaName::showCharaPictures() {
    const std::string folder = pictureFolderOf(_chara);
    need<Sprite>(getCsb(), "nameBG_01")->setPicture(folder + "CharaSelect_nameBG_01.png");
    for (std::string name : {"nameBG_02", "nameBG_03"})
        need<Sprite>(getCsb(), "nameBG_01/" + name)->setPicture(folder + "CharaSelect_" + name + ".png");
    const std::string rewardButton = folder + "btn_reward.png";
    need<Button>(getCsb(), "nameBG_01/btn_reward")->setPictures(rewardButton, /*pressed=*/rewardButton);
    need<Sprite>(getCsb(), "nameBG_01/name")->setPicture(getNamePicture(_chara));
}

void CSCharaName::showRewards() { openPopup(this, make<CSPopupCharaReward>(_chara)); }
