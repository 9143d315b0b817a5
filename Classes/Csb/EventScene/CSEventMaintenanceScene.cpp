#include "Csb/EventScene/CSEventMaintenanceScene.h"
#include "GameManager.h"
#include "Service/Event/EventService.h"
#include "Utils/MasterUtil.h"
#include "Utils/StringUtil.h"
#include "engine/ui/Text.h"

using namespace engine;
using PWUtils::StringUtil::replaceWord;

// What comes each week has no date.
static std::string moment(const std::string& date, const std::string& time) {
    const std::string day = PWUtils::MasterUtil::getCurrentDate(date);
    return day.empty() ? time : day + " " + time;
}

bool CSEventMaintenanceScene::init() {
    BaseCsb::init();
    addButton("//btn_Return", [this] { onTapBackBtn(); });
    if (auto term = events()->getEventMaintenanceInfo()) {
        std::string text = events()->getWords().event_maintenance_text;
        text = replaceWord(text, "{maintenance_start}", moment(term->unlock_s_date, term->unlock_s_time));
        text = replaceWord(text, "{maintenance_end}", moment(term->unlock_e_date, term->unlock_e_time));
        need<Text>(getCsb(), "Text_01")->setText(text);
    }
    playAnimation("wait", true);
    return true;
}
