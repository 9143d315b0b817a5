#include "Csb/EventScene/CSEventMaintenanceScene.h"
#include "DataModel/EventWordParamEntity.h"
#include "DataModel/Rows.h"
#include "Service/EventService.h"
#include "Utils/StringUtil.h"
#include "engine/ui/Text.h"

using namespace engine;
using PWUtils::StringUtil::replaceWord;

bool CSEventMaintenanceScene::init() {
    BaseCsb::init();
    addButton(0, getCsb(), "//btn_Return", [this] { onTapBackBtn(); });
    if (auto term = GameManager::getInstance()->getEventSvc()->getEventMaintenanceInfo()) {
        std::string text = rowById<EventWordParamEntity>(1).value_or(EventWordParamEntity()).event_maintenance_text;
        text = replaceWord(text, "{maintenance_start}", term->unlock_s_date + " " + term->unlock_s_time);
        text = replaceWord(text, "{maintenance_end}", term->unlock_e_date + " " + term->unlock_e_time);
        need<Text>(getCsb(), "Text_01")->setText(text);
    }
    playAnimation("wait", true);
    return true;
}
