#include "Csb/EventSugorokuScene/CSEventPoint.h"
#include "GameManager.h"
#include "Module/UI/AmountText.h"
#include "Service/Event/EventService.h"
#include "engine/draw/Sprite.h"

using namespace engine;

bool CSEventPoint::init() {
    BaseCsb::init();
    const EventBaseEntity event = events()->getEventInfo(_eventId);
    need<Sprite>(getCsb(), "//eve_item")->setPicture(event.event_item_image);
    need<Text>(getCsb(), "//Text_enn")->setText(event.counter_suffix);
    return true;
}

void CSEventPoint::updateItemCount(int count) {
    if (count == _shownCount) return;
    _shownCount = count;
    constexpr float maxWidth = 122;
    for (const char* text : {"//Text_01", "//Text_02"}) showAmount(need<Text>(getCsb(), text), count, maxWidth);
    playAnimation("get");
}
