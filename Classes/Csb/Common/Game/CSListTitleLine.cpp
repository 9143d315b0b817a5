#include "Csb/Common/Game/CSListTitleLine.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSListTitleLine::init() {
    BaseCsb::init();
    need<Panel>(getCsb(), "Panel")->setTouchEnabled(false);  // so that drags on it scroll the list
    return true;
}

void CSListTitleLine::setTitle(const std::string& title) { need<Text>(getCsb(), "Text_01")->setText(title); }
void CSListTitleLine::setLayoutRotation(float degrees) { need(getCsb(), "Panel")->setRotation(degrees); }
