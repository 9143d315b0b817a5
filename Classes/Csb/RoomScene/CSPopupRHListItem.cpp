#include "Csb/RoomScene/CSPopupRHListItem.h"
#include "Csb/Common/Game/CSPopupRHChangePanel.h"
#include "Csb/Common/Party/CharaColors.h"
#include "Utils/StringUtil.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Text.h"

using namespace engine;

// One of the visits that the player's room had while the player was away.
bool CSPopupRHListItem::init() {
    BaseCsb::init();
    auto* comment = need<Text>(getCsb(), "Text_01");
    auto* cost = need<Text>(getCsb(), "Text_03");
    const std::string minus = _visit.yen > 0 ? "-" : "";  // the visit has cost the player this money
    comment->setText(_visit.comment);
    cost->setText(minus + PWUtils::StringUtil::commaFormat(_visit.yen));
    const bool isSubChara = _visit.sub_chara_id > 0;
    const bool hasEarnedLove = !isSubChara && _visit.earnedLoveRate > 0;
    for (const char* loveRow : {"heart01", "Text_02"}) need(getCsb(), loveRow)->setVisible(hasEarnedLove);
    if (isSubChara)
        showSubChara();
    else
        showChara();
    return true;
}

// The number beside the heart tells how much more the character loves the player since the visit.
void CSPopupRHListItem::showChara() {
    auto chara = charaOf(_visit.chara_id);
    CharaColors colors = colorsOf(chara);
    showVisitor({chara, _visit.clothes_id}, colors.strong);
    std::string heart = pictureFolderOf(chara) + "popup_RoomChara_heart01.png";
    need<Sprite>(getCsb(), "heart01")->setPicture(heart);
    auto* love = need<Text>(getCsb(), "Text_02");
    love->setText("+" + std::to_string(_visit.earnedLoveRate));
    constexpr Color white{255, 255, 255};
    recolor(love, {.letters = white, .outline = colors.strong, .shadow = colors.strong});
}

void CSPopupRHListItem::showSubChara() {
    showVisitor(ARImageDTO(subCharaOf(_visit.sub_chara_id)), neutralColors.strong);
}

void CSPopupRHListItem::showVisitor(const ARImageDTO& visitor, Color color) {
    addPart<CSPopupRHChangePanel>(this, need(getCsb(), "node_CS_change"), visitor, CSCharaPanel::State::WithoutNumber);
    for (const char* text : {"Text_04", "Text_05"}) need<Text>(getCsb(), text)->setText(_visit.name);
    need<Text>(getCsb(), "Text_04")->setTextColor(color);
}
