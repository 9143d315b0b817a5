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
    constexpr long day = 86400;
    auto isOpenAt = [&](long time) {
        return PWUtils::MasterUtil::isUnlockEDateTime(time, term.unlock_e_date, term.unlock_e_time);
    };
    long now = PWUtils::TimeUtil::getNow();
    if (!isOpenAt(now) || isOpenAt(now + day)) return term.unlock_s_date + "～" + term.unlock_e_date;
    bool hasHour = !term.unlock_e_time.empty() && term.unlock_e_time != "0";
    return term.unlock_e_date + " " + (hasHour ? term.unlock_e_time : "23:59:59") + "まで";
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
