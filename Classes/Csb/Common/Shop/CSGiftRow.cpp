#include "Csb/Common/Shop/CSGiftRow.h"
#include "Csb/Common/Game/CSBtnReceive.h"
#include "Csb/Common/Shop/CSGift.h"
#include "Utils/TimeUtil.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSGiftRow::init() {
    BaseCsb::init();
    addPart<CSGift>(this, need(getCsb(), "node_room_furniture"), _gift);
    writeTexts();
    auto* button = addPart<CSBtnReceive>(this, need(getCsb(), "node_btn_MebuGet"));
    button->onTap = [this] { notify(onTapReceive, _index); };
    button->playAnimation(_gift.is_received ? "off" : "on");
    return true;
}

// A long title gets smaller letters and, if it must, more lines; the message then moves to make room.
void CSGiftRow::writeTexts() {
    constexpr float oneLine = 40, smaller = 20, raised = 10, gap = 5;
    auto *title = need<Text>(getCsb(), "Text_01"), *message = need<Text>(getCsb(), "Text_02");
    title->setText(_gift.item.displayName);
    if (title->size().height > oneLine) title->setFontSize(smaller);
    if (title->size().height > oneLine) title->setY(title->position().y + raised);
    message->setY(title->boundingBox().y - gap);
    message->setText(_gift.message);

    const std::tm day = PWUtils::TimeUtil::localTime(_gift.created_at);
    need<Text>(getCsb(), "Text_03")
        ->setText(std::to_string(day.tm_year + 1900) + "/" + std::to_string(day.tm_mon + 1) + "/" +
                  std::to_string(day.tm_mday));
}
