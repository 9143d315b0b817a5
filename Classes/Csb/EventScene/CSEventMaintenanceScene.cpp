#include "Csb/EventScene/CSEventMaintenanceScene.h"
#include "GameManager.h"
#include "Service/Event/EventService.h"
#include "Utils/MasterUtil.h"
#include "Utils/StringUtil.h"
#include "engine/ui/Text.h"

using namespace engine;
using PWUtils::StringUtil::replaceWord;

bool CSEventMaintenanceScene::init() {
    BaseCsb::init();
    addButton("//btn_Return", [this] { onTapBackBtn(); });
    if (auto term = events()->getEventMaintenanceInfo()) {
        std::string text = events()->getWords().event_maintenance_text;
        const std::string firstDay = PWUtils::MasterUtil::getCurrentDate(term->unlock_s_date);
        const std::string lastDay = PWUtils::MasterUtil::getCurrentDate(term->unlock_e_date);
        text = replaceWord(text, "{maintenance_start}", firstDay + " " + term->unlock_s_time);
        text = replaceWord(text, "{maintenance_end}", lastDay + " " + term->unlock_e_time);
        need<Text>(getCsb(), "Text_01")->setText(text);
    }
    playAnimation("wait", true);
    return true;
}
