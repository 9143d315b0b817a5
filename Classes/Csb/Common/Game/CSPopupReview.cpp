#include "Csb/Common/Game/CSPopupReview.h"
#include "Csb/Common/Party/CharaLooks.h"
#include "Csb/Common/Party/OutlineGuideChara.h"
#include "DataModel/Game/WordParamEntity.h"
#include "GameManager.h"
#include "Module/UI/GrowingWindow.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Game/CommonService.h"
#include "engine/platform/System.h"
#include "engine/ui/Text.h"

using namespace engine;

// Whether this is the first review request. From now on it is not, whether or not the player answers.
static bool takeFirstRequest() {
    bool isFirst = common()->isFirstReview();
    common()->didShowFirstReview();
    return isFirst;
}

CSPopupReview::CSPopupReview(Type type)
    : BasePopup(type != Type::Review || takeFirstRequest() ? "popup_review_2.csb" : "popup_review_1.csb"), _type(type) {
}

bool CSPopupReview::init() {
    BasePopup::init();
    int leader = idOf(sugoroku()->getLeadCharaType());
    auto lines = charaLines(leader);
    const WordParamEntity& words = game()->getWordParam();
    const struct {
        const std::string &line, &text;
    } says[] = {{lines.comming_soon_comment, words.comming_soon},
                {lines.event_standby_comment, words.event_standby},
                {lines.review_comment, words.review_comment}};
    Node* window = need(getCsb(), "Goal_popup_BG");
    need<Text>(window, "Text_01")->setText(says[static_cast<int>(_type)].line);
    need<Text>(window, "Text_02")->setText(says[static_cast<int>(_type)].text);

    make<OutlineGuideChara>(leader)->waitInPlaceOf(need(window, "clipping/node_eve_chara/FileNode_4"));
    if (_type != Type::Review) makeNotice(window);
    return true;
}

// A notice asks for nothing: it has one button, "OK", and needs no room for a second one.
void CSPopupReview::makeNotice(Node* window) {
    auto* review = need<Button>(window, "btn_01");
    auto* close = need<Button>(window, "btn_02");
    review->setVisible(false);
    close->setPictures("btn_ok.png", "btn_ok_on.png");
    growWindow(window, close->position().y - review->position().y, {"btn_02"});
}

void CSPopupReview::addBtnEvent() {
    addButton("//btn_close", [this] { hide(); });
    addButton("//btn_01", [this] { review(); });
    addButton("//btn_02", [this] { hide(); });
    addButton("//btn_03", [this] { never(); });
}

void CSPopupReview::review() {
    common()->didReview();
    openUrl(game()->getWordParam().review_url);
    hide();
}

void CSPopupReview::never() {
    common()->didReview();
    hide();
}
