#include "Csb/Common/Event/CSEventDayBanner.h"
#include "DataModel/Event/EventBaseEntity.h"
#include "Utils/MasterUtil.h"
#include "Utils/StringUtil.h"
#include "Utils/TimeUtil.h"
#include "engine/ui/Text.h"

using namespace engine;
using PWUtils::StringUtil::getColorFromString;

CSEventDayBanner::CSEventDayBanner(const EventBaseEntity& event, Node* layoutNode)
    : CSEventDayBanner(event, event.banner_outline_color, event.banner_title_color, event.banner_term_color,
                       layoutNode) {}

std::string CSEventDayBanner::getPeriodText(const CommonUnlockEntity& term, const std::string& dates) {
    const std::string closing = PWUtils::MasterUtil::getScheduleText(PWUtils::TimeUtil::getNow(), term);
    if (!closing.empty()) return closing;
    return term.unlock_e_date.empty() ? "いつでも" : dates;
}

// Writes when the event or the casino is open, usually the first and the last day.
bool CSEventDayBanner::init() {
    BaseCsb::init();
    auto* title = need<Text>(getCsb(), "Text_01");
    auto* period = need<Text>(getCsb(), "Text_02");
    // The layout already contains the title. Both texts get colours that suit the banner behind them.
    for (Text* text : {title, period}) text->setOutline(getColorFromString(_outlineColor), text->outlineWidth());
    title->setTextColor(getColorFromString(_titleColor));
    period->setTextColor(getColorFromString(_periodColor));

    using PWUtils::MasterUtil::formatDate;  // replaces "*" in a date such as "*/*/28" by today's year or month
    const std::string dates = formatDate(_term.unlock_s_date) + "～" + formatDate(_term.unlock_e_date);
    period->setText(getPeriodText(_term, dates));  // or "always open" or, on the last day, the time at which it closes
    return true;
}
