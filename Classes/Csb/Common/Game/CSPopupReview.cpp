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

// Also notes that a review has been requested, so that the next request gets the layout with the button "never".
static const char* chooseReviewLayout(CSPopupReview::Type type) {
    constexpr const char *usualLayout = "popup_review_2.csb", *layoutWithNever = "popup_review_1.csb";
    if (type != CSPopupReview::Type::Review) return usualLayout;
    const bool isFirstRequest = common()->isFirstReview();
    common()->didShowFirstReview();
    return isFirstRequest ? usualLayout : layoutWithNever;
}

CSPopupReview::CSPopupReview(Type type) : BasePopup(chooseReviewLayout(type)), _type(type) {}

// The leader of the party says a few words in a speech balloon, and a text below explains what the popup is about.
bool CSPopupReview::init() {
    BasePopup::init();
    const int leader = idOf(sugoroku()->getLeadCharaType());
    const CollaboCharaEntity lines = charaLines(leader);
    const WordParamEntity& words = game()->getWordParam();
    std::string speech, text;
    switch (_type) {
    case Type::ComingSoon:
        speech = lines.comming_soon_comment;
        text = words.comming_soon;
        break;
    case Type::EventStandby:
        speech = lines.event_standby_comment;
        text = words.event_standby;
        break;
    case Type::Review:
        speech = lines.review_comment;
        text = words.review_comment;
        break;
    }
    Node* window = need(getCsb(), "Goal_popup_BG");
    need<Text>(window, "Text_01")->setText(speech);
    need<Text>(window, "Text_02")->setText(text);

    make<OutlineGuideChara>(leader)->replacePlaceholder(need(window, "clipping/node_eve_chara/FileNode_4"));
    if (_type != Type::Review) showOnlyOkButton(window);
    return true;
}

// Hides the button "review", and makes the window lower by the height that this frees.
void CSPopupReview::showOnlyOkButton(Node* window) {
    auto* reviewButton = need<Button>(window, "btn_01");
    auto* okButton = need<Button>(window, "btn_02");
    reviewButton->setVisible(false);
    okButton->setPictures("btn_ok.png", "btn_ok_on.png");
    growWindow(window, okButton->position().y - reviewButton->position().y, {"btn_02"});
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
    common()->didReview();  // so that the player is never asked again
    hide();
}
