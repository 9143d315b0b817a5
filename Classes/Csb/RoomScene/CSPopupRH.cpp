#include "Csb/RoomScene/CSPopupRH.h"
#include "Csb/Common/CSPopupRHChangePanel.h"
#include "Csb/Common/CharaColors.h"
#include "DataModel/CharaEntity.h"
#include "DataModel/Rows.h"
#include "GameManager.h"
#include "Service/RoomService.h"
#include "Utils/StringUtil.h"
#include "engine/ui/ListView.h"

using namespace engine;

bool CSPopupRH::init() {
    BasePopup::init();
    auto* list = need<ListView>(getCsb(), "Goal_popup_BG/ListView");
    for (const VisitCharaHistoryDTO& visit :
         GameManager::getInstance()->getRoomSvc()->getVisitCharaHistoryList(_roomId)) {
        list->append(make<CSPopupRHListItem>(visit));
        if (list->count() == 1) list->append(make<CSPopupRHListItemInfeed>());
    }
    return true;
}

bool CSPopupRHListItem::init() {
    BaseCsb::init();
    setSize(getSize());
    constexpr Color guest{82, 131, 186};
    ARImageDTO who;
    std::string name;
    Color color = guest;
    bool isSubChara = _visit.sub_chara_id > 0;
    if (isSubChara) {
        who.type = ARImageDTO::Type::SubChara;
        who.subCharaType = static_cast<SubCharaType>(_visit.sub_chara_id - 1);
        name = rowById<SubCharaEntity>(_visit.sub_chara_id).value_or(SubCharaEntity()).name;
    } else {
        who.type = ARImageDTO::Type::Chara;
        who.charaType = static_cast<CharaType>(_visit.chara_id - 1);
        who.clothesId = _visit.clothes_id;
        name = rowById<CharaEntity>(_visit.chara_id).value_or(CharaEntity()).name;
        color = colorsOf(who.charaType).bar;
    }
    addPart<CSPopupRHChangePanel>(this, need(getCsb(), "node_CS_change"), who, CSCharaPanel::State::WithoutNumber);
    need<Text>(getCsb(), "Text_04")->setText(name);
    need<Text>(getCsb(), "Text_04")->setTextColor(color);
    need<Text>(getCsb(), "Text_01")->setText(_visit.comment);
    need<Text>(getCsb(), "Text_03")
        ->setText((_visit.yen > 0 ? "-" : "") + PWUtils::StringUtil::commaFormat(_visit.yen));
    bool hasLove = !isSubChara && _visit.earnedLoveRate > 0;
    need(getCsb(), "heart01")->setVisible(hasLove);
    need(getCsb(), "heart01")->setColor(color);
    auto* love = need<Text>(getCsb(), "Text_02");
    love->setVisible(hasLove);
    love->setText("+" + std::to_string(_visit.earnedLoveRate));
    love->setTextColor(color);
    return true;
}

bool CSPopupRHListItemInfeed::init() {
    AdstirInfeedClient::init();
    _title = need<Text>(getCsb(), "Text_01");
    _description = need<Text>(getCsb(), "Text_02");
    _picture = need(getCsb(), "picture");
    _tapped = need<Widget>(getCsb(), "collision");
    getAdInfeed();
    return true;
}

void CSPopupRHListItemInfeed::updateUI(const NativeAd& ad) {
    AdstirInfeedClient::updateUI(ad);
    setSize(getSize());
}
