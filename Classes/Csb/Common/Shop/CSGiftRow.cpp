#include "Csb/Common/Shop/CSGiftRow.h"
#include "Csb/Common/Game/CSBtnReceive.h"
#include "Csb/Common/Shop/CSGift.h"
#include "Module/UI/SimpleCsb.h"
#include "Utils/StringUtil.h"
#include "Utils/TimeUtil.h"
#include "engine/ui/Text.h"
#include <algorithm>

using namespace engine;

static constexpr const char* layout = "menu_list_06.csb";

CSGiftRow::CSGiftRow(GiftDTO gift, int index) : BaseCsb(layout), _gift(std::move(gift)), _index(index) {}

// The foot stays in place, all the rest moves up.
static void makeHigher(Node* row, float growth) {
    Node* paper = need(row, "row");
    for (Node* grown : {row, paper}) grown->setSize({grown->size().width, grown->size().height + growth});
    for (auto& part : row->children())
        if (part != paper) part->setY(part->position().y + growth);
}

// A long title gets smaller letters and, if it must, more lines; the message then moves to make room. A long message
// makes the row higher.
static void writeTexts(Node* row, const GiftDTO& gift) {
    constexpr float oneLine = 40, smaller = 20, raised = 10, gap = 5, foot = 20;
    auto *title = need<Text>(row, "Text_01"), *message = need<Text>(row, "Text_02");
    title->setText(gift.item.displayName);
    if (title->size().height > oneLine) title->setFontSize(smaller);
    if (title->size().height > oneLine) title->setY(title->position().y + raised);
    message->setY(title->boundingBox().y - gap);
    message->setText(PWUtils::StringUtil::withLineBreaks(gift.message));
    makeHigher(row, std::max(0.f, foot - message->boundingBox().y));

    const std::tm day = PWUtils::TimeUtil::localTime(gift.created_at);
    need<Text>(row, "Text_03")
        ->setText(std::to_string(day.tm_year + 1900) + "/" + std::to_string(day.tm_mon + 1) + "/" +
                  std::to_string(day.tm_mday));
}

Size CSGiftRow::sizeFor(const GiftDTO& gift) {
    auto* row = make<SimpleCsb>(layout);
    writeTexts(row->getCsb(), gift);
    return row->getSize();
}

bool CSGiftRow::init() {
    BaseCsb::init();
    writeTexts(getCsb(), _gift);
    addPart<CSGift>(this, need(getCsb(), "node_room_furniture"), _gift);
    auto* button = addPart<CSBtnReceive>(this, need(getCsb(), "node_btn_MebuGet"));
    button->onTap = [this] { notify(onTapReceive, _index); };
    button->playAnimation(_gift.is_received ? "off" : "on");
    return true;
}
