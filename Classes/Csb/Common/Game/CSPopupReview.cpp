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

// Also remembers that the player has been asked for a review.
static const char* chooseReviewLayout(CSPopupReview::Type type) {
    constexpr const char *usualLayout = "popup_review_2.csb", *layoutWithNever = "popup_review_1.csb";
    if (type != CSPopupReview::Type::Review) return usualLayout;
    const bool isFirstRequest = common()->isFirstReview();
    common()->didShowFirstReview();
    return isFirstRequest ? usualLayout : layoutWithNever;
}

CSPopupReview::CSPopupReview(Type type) : BasePopup(chooseReviewLayout(type)), _type(type) {}

// What the party's leader says in a speech balloon, and the text below it. `lines` has the leader's words for each
// type.
static std::pair<std::string, std::string> getSpeechAndText(CSPopupReview::Type type, const CollaboCharaEntity& lines) {
    const WordParamEntity& words = game()->getWordParam();
    switch (type) {
    case CSPopupReview::Type::ComingSoon: return {lines.comming_soon_comment, words.comming_soon};
    case CSPopupReview::Type::EventStandby: return {lines.event_standby_comment, words.event_standby};
    case CSPopupReview::Type::Review: return {lines.review_comment, words.review_comment};
    }
    return {};
}

// The leader of the party asks the player to review the game in the store. In popups of the other types, the leader
// only says that a new board or an event is coming soon.
bool CSPopupReview::init() {
    BasePopup::init();
    const int leader = idOf(sugoroku()->getLeadCharaType());
    const auto [speech, text] = getSpeechAndText(_type, charaLines(leader));
    Node* window = need(getCsb(), "Goal_popup_BG");
    need<Text>(window, "Text_01")->setText(speech);
    need<Text>(window, "Text_02")->setText(text);

    make<OutlineGuideChara>(leader)->replacePlaceholder(need(window, "clipping/node_eve_chara/FileNode_4"));
    if (_type != Type::Review) showOnlyOkButton(window);  // there is nothing to choose
    return true;
}

void CSPopupReview::showOnlyOkButton(Node* window) {
    auto* reviewButton = need<Button>(window, "btn_01");
    auto* okButton = need<Button>(window, "btn_02");
    reviewButton->setVisible(false);
    okButton->setPictures("btn_ok.png", "btn_ok_on.png");
    changeWindowHeight(window, okButton->position().y - reviewButton->position().y, {"btn_02"});
}

void CSPopupReview::addBtnEvent() {
    addButton("//btn_close", [this] { hide(); });
    addButton("//btn_01", [this] { openReviewPage(); });
    addButton("//btn_02", [this] { hide(); });
    addButton("//btn_03", [this] { declineReviewForGood(); });
}

void CSPopupReview::openReviewPage() {
    common()->didReview();
    openUrl(game()->getWordParam().review_url);
    hide();
}

void CSPopupReview::declineReviewForGood() {
    common()->didReview();
    hide();
}
