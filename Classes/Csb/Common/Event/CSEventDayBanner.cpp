#include "Csb/Common/Event/CSEventDayBanner.h"
#include "DataModel/Event/EventBaseEntity.h"
#include "Utils/MasterUtil.h"
#include "Utils/StringUtil.h"
#include "Utils/TimeUtil.h"
#include "engine/ui/Text.h"

using namespace engine;
using PWUtils::MasterUtil::formatDate;
using PWUtils::MasterUtil::getScheduleText;
using PWUtils::StringUtil::getColorFromString;

CSEventDayBanner::CSEventDayBanner(const EventBaseEntity& event, Node* layoutNode)
    : CSEventDayBanner(event, event.banner_outline_color, event.banner_title_color, event.banner_term_color,
                       layoutNode) {}

// For a period that ends today, is only open on some days of the week, or has no end. "" for all others.
static std::string getSpecialPeriodText(const CommonUnlockEntity& period) {
    const std::string scheduleText = getScheduleText(PWUtils::TimeUtil::getNow(), period);
    if (!scheduleText.empty()) return scheduleText;
    return period.unlock_e_date.empty() ? "いつでも" : "";  // "always"
}

std::string CSEventDayBanner::getPeriodEndText(const CommonUnlockEntity& period) {
    const std::string specialText = getSpecialPeriodText(period);
    if (!specialText.empty()) return specialText;
    return formatDate(period.unlock_e_date) + " " + period.unlock_e_time + "まで";  // "until ..."
}

bool CSEventDayBanner::init() {
    BaseCsb::init();
    auto* title = need<Text>(getCsb(), "Text_01");
    auto* period = need<Text>(getCsb(), "Text_02");
    for (Text* text : {title, period}) text->setOutline(getColorFromString(_outlineColor), text->outlineWidth());
    title->setTextColor(getColorFromString(_titleColor));
    period->setTextColor(getColorFromString(_periodColor));

    const std::string specialText = getSpecialPeriodText(_openPeriod);  // such as the hour of closing, on the last day
    const std::string firstAndLastDay =
        formatDate(_openPeriod.unlock_s_date) + "～" + formatDate(_openPeriod.unlock_e_date);
    period->setText(specialText.empty() ? firstAndLastDay : specialText);
    return true;
}
