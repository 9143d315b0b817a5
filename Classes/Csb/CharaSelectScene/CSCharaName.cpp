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
    _bar = addPart<CSGoalBar>(this, need(getCsb(), "nameBG_01/node_bar"));
    addButton("//btn_reward", [this] { showRewards(); });
    return true;
}

void CSCharaName::updateUI(CharaType chara) {
    _chara = chara;
    const CharaDTO& info = game()->getPlayerCharaInfo(chara);
    auto* title = need<Text>(getCsb(), "nameBG_01/Text_Lv");
    auto* level = need<Text>(getCsb(), "nameBG_01/Text_01");
    auto* hint = need<Text>(getCsb(), "nameBG_01/Text_02");
    level->setText(std::to_string(info.trip_level));
    hint->setText(sugoroku()->getLevelUpHintText(info));
    _bar->updateUI(info);
    updatePictures();

    auto colours = colorsOf(chara);
    for (Text* text : {title, level}) recolor(text, colours.background, colours.bar, colours.bar);
    hint->setTextColor(colours.background);
}

// Each traveller has a folder with these pictures in another colour.
void CSCharaName::updatePictures() {
    const std::string folder = picturesOf(_chara);
    need<Sprite>(getCsb(), "nameBG_01")->setPicture(folder + "CharaSelect_nameBG_01.png");
    for (std::string name : {"nameBG_02", "nameBG_03"})
        need<Sprite>(getCsb(), "nameBG_01/" + name)->setPicture(folder + "CharaSelect_" + name + ".png");
    need<Button>(getCsb(), "nameBG_01/btn_reward")->setPictures(folder + "btn_reward.png", folder + "btn_reward.png");

    // In clothes of a collaboration, the traveller plays another character and shows that character's name.
    const int collaborationId = collaboration()->getCollaboIdIfCollaboClothesId(idOf(_chara));
    const bool playsAnother = collaborationId != 0;
    const std::string name = playsAnother ? collaboration()->getCollaboCharaNameImagePath(idOf(_chara), collaborationId)
                                          : folder + "CharaSelect_name.png";
    need<Sprite>(getCsb(), "nameBG_01/name")->setPicture(name);
}

void CSCharaName::showRewards() { openPopup(this, make<CSPopupCharaReward>(_chara)); }
