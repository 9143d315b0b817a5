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

// Adds height at the upper edge: the background grows, and everything on it moves up.
static void makeHigher(Node* row, float growth) {
    Node* background = need(row, "row");
    for (Node* node : {row, background}) node->setSize({node->size().width, node->size().height + growth});
    for (auto& child : row->children())
        if (child != background) child->setY(child->position().y + growth);
}

// Writes the gift's title, its message, and the day on which it was given. A title that does not fit into one line gets
// smaller letters and, if need be, a second line. A long message makes the row higher.
static void setTexts(Node* row, const GiftDTO& gift) {
    constexpr float heightOfOneLine = 40, smallFontSize = 20, raiseOfTwoLines = 10;
    constexpr float gapBelowTitle = 5, lowerMargin = 20;
    auto* title = need<Text>(row, "Text_01");
    auto* message = need<Text>(row, "Text_02");
    title->setText(gift.item.displayName);
    if (title->size().height > heightOfOneLine) title->setFontSize(smallFontSize);
    // With the smaller letters, the title may fit into one line after all.
    const bool hasTwoLines = title->size().height > heightOfOneLine;
    if (hasTwoLines) title->setY(title->position().y + raiseOfTwoLines);
    message->setY(title->boundingBox().y - gapBelowTitle);
    message->setText(PWUtils::StringUtil::withLineBreaks(gift.message));
    makeHigher(row, std::max(0.f, lowerMargin - message->boundingBox().y));

    const std::tm day = PWUtils::TimeUtil::localTime(gift.created_at);
    const std::string year = std::to_string(day.tm_year + 1900), month = std::to_string(day.tm_mon + 1);
    need<Text>(row, "Text_03")->setText(year + "/" + month + "/" + std::to_string(day.tm_mday));
}

Size CSGiftRow::sizeFor(const GiftDTO& gift) {
    auto* row = make<SimpleCsb>(layout);
    setTexts(row->getCsb(), gift);
    return row->getSize();
}

bool CSGiftRow::init() {
    BaseCsb::init();
    setTexts(getCsb(), _gift);
    addPart<CSGift>(this, need(getCsb(), "node_room_furniture"), _gift);
    auto* button = addPart<CSBtnReceive>(this, need(getCsb(), "node_btn_MebuGet"));
    button->onTap = [this] { notify(onTapReceive, _index); };
    button->playAnimation(_gift.is_received ? "off" : "on");
    return true;
}
