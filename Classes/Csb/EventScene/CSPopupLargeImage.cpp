#include "Csb/EventScene/CSPopupLargeImage.h"
#include "GameManager.h"
#include "Service/Event/EventService.h"
#include "engine/draw/Sprite.h"

using namespace engine;

CSPopupLargeImage::CSPopupLargeImage(int eventId)
    : CSPopupLargeImage(events()->getEventInfo(eventId).event_rule_image) {}

bool CSPopupLargeImage::init() {
    BasePopup::init();
    if (!_picture.empty()) need<Sprite>(getCsb(), "Goal_popup_BG/event_img")->setPicture(_picture);
    return true;
}

void CSPopupLargeImage::addBtnEvent() {
    addButton("//btn_close", [this] { hide(); });
}
