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

// The contents keep their distance from the upper edge.
static void makeHigher(Node* row, float growth) {
    Node* background = need(row, "row");
    for (Node* node : {row, background}) node->setSize({node->size().width, node->size().height + growth});
    for (auto& child : row->children())
        if (child != background) child->setY(child->position().y + growth);
}

static void setGiftTitle(Text* title, const std::string& text) {
    constexpr float heightOfOneLine = 40, smallFontSize = 20, raiseOfTwoLines = 10;
    title->setText(text);
    const bool isTooLong = title->size().height > heightOfOneLine;
    if (isTooLong) title->setFontSize(smallFontSize);
    // Smaller letters have changed the title's height: it may fit into one line now.
    const bool hasTwoLines = title->size().height > heightOfOneLine;
    if (hasTwoLines) title->setY(title->position().y + raiseOfTwoLines);
}

static std::string formatGiftDay(std::int64_t time) {
    const std::tm date = PWUtils::TimeUtil::localTime(time);
    const int year = date.tm_year + 1900, month = date.tm_mon + 1;
    return std::to_string(year) + "/" + std::to_string(month) + "/" + std::to_string(date.tm_mday);
}

// Also makes the row high enough for the gift's message.
static void setTexts(Node* row, const GiftDTO& gift) {
    constexpr float gapBelowTitle = 5, lowerMargin = 20;
    auto* title = need<Text>(row, "Text_01");
    auto* message = need<Text>(row, "Text_02");
    auto* day = need<Text>(row, "Text_03");
    setGiftTitle(title, gift.item.displayName);
    message->setY(title->boundingBox().y - gapBelowTitle);
    message->setText(PWUtils::StringUtil::withLineBreaks(gift.message));
    const float lowerEdgeOfMessage = message->boundingBox().y;
    const float lackingHeight = std::max(0.f, lowerMargin - lowerEdgeOfMessage);
    makeHigher(row, lackingHeight);
    day->setText(formatGiftDay(gift.created_at));
}

Size CSGiftRow::getRowSize(const GiftDTO& gift) {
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
