#include "Module/UI/AmountText.h"
#include "Module/UI/FittedText.h"
#include "Utils/StringUtil.h"
#include "engine/scene/Action.h"
#include <charconv>
#include <cmath>

using namespace engine;

static std::optional<std::int64_t> readAmount(const Text* text) {
    std::string digits = text->text();
    std::erase(digits, ',');
    std::int64_t amount = 0;
    const char* end = digits.data() + digits.size();
    const auto [read, error] = std::from_chars(digits.data(), end, amount);
    if (error != std::errc() || read != end) return std::nullopt;
    return amount;
}

static void runTo(Text* text, std::int64_t amount, const std::function<void(std::int64_t)>& write) {
    constexpr float seconds = 0.4f;
    constexpr int tag = 1;
    text->stopActionByTag(tag);
    const std::optional<std::int64_t> shown = readAmount(text);
    if (!shown || shown == amount || amount < 0 || !text->isRunning()) return write(amount);

    const auto change = static_cast<double>(amount - *shown);
    auto* run = tween(seconds, [=](float progress) { write(amount - std::llround(change * (1 - progress))); });
    text->run(easeSineOut(run), tag);
}

void showAmount(Text* text, std::int64_t amount, float room) {
    runTo(text, amount, [text, room](std::int64_t number) {
        setFittedText(text, number < 0 ? "---" : PWUtils::StringUtil::commaFormat(number), room);
    });
}

void showPlainAmount(Text* text, std::int64_t amount) {
    runTo(text, amount, [text](std::int64_t number) { text->setText(std::to_string(number)); });
}
