#include "Csb/EventScene/CSEventMaintenanceScene.h"
#include "GameManager.h"
#include "Service/Event/EventService.h"
#include "Utils/MasterUtil.h"
#include "Utils/StringUtil.h"
#include "engine/ui/Text.h"

using namespace engine;
using PWUtils::StringUtil::replaceWord;

// A weekly maintenance has a time, but no date.
static std::string formatDateAndTime(const std::string& date, const std::string& time) {
    const std::string day = PWUtils::MasterUtil::formatDate(date);
    return day.empty() ? time : day + " " + time;
}

bool CSEventMaintenanceScene::init() {
    BaseCsb::init();
    addButton("//btn_Return", [this] { onTapBackBtn(); });
    if (auto period = events()->getEventMaintenanceInfo()) {
        const std::string start = formatDateAndTime(period->unlock_s_date, period->unlock_s_time);
        const std::string end = formatDateAndTime(period->unlock_e_date, period->unlock_e_time);
        std::string text = events()->getSharedTexts().event_maintenance_text;
        text = replaceWord(text, "{maintenance_start}", start);
        text = replaceWord(text, "{maintenance_end}", end);
        need<Text>(getCsb(), "Text_01")->setText(text);
    }
    loopAnimation("wait");
    return true;
}
