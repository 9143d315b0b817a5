#include "Module/UI/AmountText.h"
#include "Module/UI/FittedText.h"
#include "Utils/StringUtil.h"
#include "engine/scene/Action.h"
#include <charconv>
#include <cmath>

using namespace engine;

// nullopt when the text shows no number, but "---", for example.
static std::optional<std::int64_t> readAmount(const Text* text) {
    std::string digits = text->text();
    std::erase(digits, ',');
    std::int64_t amount = 0;
    const char* end = digits.data() + digits.size();
    const auto [firstUnread, error] = std::from_chars(digits.data(), end, amount);
    const bool isNumber = error == std::errc() && firstUnread == end;
    return isNumber ? std::optional(amount) : std::nullopt;
}

// When the player earns or spends something, the number on the screen counts up or down to the new amount. `setNumber`
// shows each number on the way.
static void countTo(Text* text, std::int64_t amount, const std::function<void(std::int64_t)>& setNumber) {
    constexpr float seconds = 0.4f;
    constexpr int tag = 1;
    text->stopActionByTag(tag);
    const std::optional<std::int64_t> shownAmount = readAmount(text);
    const bool isNewNumber = shownAmount && shownAmount != amount;
    const bool willShowNumber = amount >= 0;  // an unknown amount is negative, and shown as "---"
    const bool isOnScreen = text->isRunning();
    if (!isNewNumber || !willShowNumber || !isOnScreen) {
        setNumber(amount);
        return;
    }
    const auto change = static_cast<double>(amount - *shownAmount);
    auto* counting = tween(seconds, [=](float progress) {
        const std::int64_t remainingChange = std::llround(change * (1 - progress));
        setNumber(amount - remainingChange);
    });
    text->run(easeSineOut(counting), tag);
}

void showAmount(Text* text, std::int64_t amount, float maxWidth) {
    countTo(text, amount, [text, maxWidth](std::int64_t number) {
        const std::string digits = number < 0 ? "---" : PWUtils::StringUtil::commaFormat(number);
        setFittedText(text, digits, maxWidth);
    });
}

void showPlainAmount(Text* text, std::int64_t amount) {
    countTo(text, amount, [text](std::int64_t number) { text->setText(std::to_string(number)); });
}
