#include "Csb/Common/Event/CSEventDayBanner.h"
#include "DataModel/Event/EventBaseEntity.h"
#include "Utils/MasterUtil.h"
#include "Utils/StringUtil.h"
#include "Utils/TimeUtil.h"
#include "engine/ui/Text.h"

using namespace engine;
using PWUtils::StringUtil::getColorFromString;

CSEventDayBanner::CSEventDayBanner(const EventBaseEntity& event, Node* drawn)
    : CSEventDayBanner(event, event.banner_outline_color, event.banner_title_color, event.banner_term_color, drawn) {}

std::string CSEventDayBanner::withoutEnd(const CommonUnlockEntity& term) {
    if (term.unlock_dow.empty() || term.unlock_dow == "0") return "いつでも";
    return "毎週 " + PWUtils::StringUtil::replaceWord(term.unlock_dow, ",", "・");
}

static std::string written(const CommonUnlockEntity& term) {
    if (term.unlock_e_date.empty()) return CSEventDayBanner::withoutEnd(term);
    using namespace PWUtils::MasterUtil;
    std::string closing = getClosingText(PWUtils::TimeUtil::getNow(), term);
    return closing.empty() ? getCurrentDate(term.unlock_s_date) + "～" + getCurrentDate(term.unlock_e_date) : closing;
}

bool CSEventDayBanner::init() {
    BaseCsb::init();
    auto* title = need<Text>(getCsb(), "Text_01");
    auto* period = need<Text>(getCsb(), "Text_02");
    for (Text* text : {title, period}) text->setOutline(getColorFromString(_outline), text->outlineWidth());
    title->setTextColor(getColorFromString(_title));
    period->setTextColor(getColorFromString(_period));
    period->setText(written(_term));
    return true;
}
