#include "engine/draw/LineBreaks.h"
#include <algorithm>
#include <optional>

namespace engine {

namespace {

bool isAmong(char32_t letter, std::u32string_view letters) { return letters.find(letter) != letters.npos; }
bool isWithin(char32_t letter, char32_t first, char32_t last) { return letter >= first && letter <= last; }

bool isHiragana(char32_t letter) { return isWithin(letter, U'ぁ', U'ゟ'); }
bool isKatakana(char32_t letter) { return isWithin(letter, U'ァ', U'ヺ') || letter == U'ー'; }
bool isKanji(char32_t letter) { return isWithin(letter, U'一', U'\u9FFF') || letter == U'々'; }
bool isDigit(char32_t letter) { return isWithin(letter, U'0', U'9') || isWithin(letter, U'０', U'９'); }

// Whether the letter belongs to a script whose words break only at spaces, in half or full width.
bool isOfWord(char32_t letter) {
    return isWithin(letter, U'!', U'\u1FFF') || isDigit(letter) || isWithin(letter, U'Ａ', U'Ｚ') ||
           isWithin(letter, U'ａ', U'ｚ');
}

// The place between two letters, with one more letter to each side; 0 beyond the paragraph.
struct Gap {
    char32_t earlier, before, after, later;

    Gap(std::u32string_view letters, std::size_t at)
        : earlier(at > 1 ? letters[at - 2] : 0), before(letters[at - 1]), after(letters[at]),
          later(at + 1 < letters.size() ? letters[at + 1] : 0) {}
};

bool mayBreak(Gap gap) {
    constexpr std::u32string_view neverFirst = U"、。，．・：；？！‼⁉‥…ー〜～々ゝゞヽヾ♪」』）】〕〉》｝］”’％℃"
                                               U"ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ,.:;!?)]}%";
    constexpr std::u32string_view neverLast = U"「『（【〔〈《｛［“‘([{￥¥＄＃＋×";
    constexpr std::u32string_view withinNumbers = U"，．：／万億";
    auto [earlier, before, after, later] = gap;
    if (isBlank(after)) return false;
    if (isBlank(before)) return earlier != 0;  // not after an indent
    if (isOfWord(before) && isOfWord(after)) return false;
    if (isDigit(before) && isAmong(after, withinNumbers)) return false;
    if (isDigit(earlier) && isAmong(before, withinNumbers) && isDigit(after)) return false;
    return !isAmong(after, neverFirst) && !isAmong(before, neverLast);
}

// How much a break disturbs the reader. Japanese has no blanks, but a phrase mostly begins with kanji or katakana and
// ends in hiragana, so the change of script tells enough without a dictionary.
enum Harm {
    AfterSentence = 0,
    AfterClause = 2,
    AfterPhrase = 5,
    LikelyAfterPhrase = 9,
    WithinCompound = 16,
    WithinWord = 30,
    WithinName = 40,
};

constexpr std::u32string_view particles = U"はがをにへとでもの", politePrefixes = U"おご";

// A break between a hiragana and a new word: 駅に|行く
Harm harmBeforeNewWord(Gap gap) {
    const bool isEndOfPhrase = isAmong(gap.before, particles) || isAmong(gap.before, U"てらば");
    if (isEndOfPhrase) return AfterPhrase;
    const bool isVerbStem = isKanji(gap.earlier) && isAmong(gap.before, U"きぎしちびみりえけげせめれっ");
    return isVerbStem ? WithinWord : LikelyAfterPhrase;  // 引き|継ぎ is one word
}

// A break between two hiragana, of which the second begins no polite word.
Harm harmWithinHiragana(Gap gap) {
    // で does not count, as it may begin です.
    auto isParticle = [](char32_t letter) { return isAmong(letter, particles) && letter != U'で'; };
    if (isParticle(gap.after)) return WithinWord;  // 駅に|は
    const bool isAfterNoun = isKanji(gap.earlier) || isKatakana(gap.earlier);
    if (isAfterNoun && isParticle(gap.before)) return LikelyAfterPhrase;  // 駅に|いる
    return isAmong(gap.before, U"はて") ? WithinCompound : WithinWord;
}

// Hiragana are particles, which end a phrase, or endings of words. A new word mostly begins with another script.
Harm harmAfterHiragana(Gap gap) {
    if (gap.before == U'を') return AfterPhrase;  // never anything but a particle
    const bool isWithinPoliteWord = isAmong(gap.before, politePrefixes) && isKanji(gap.after);  // お|部屋
    if (isWithinPoliteWord) return WithinName;
    const bool beginsPoliteWord = isAmong(gap.after, politePrefixes) && isKanji(gap.later);  // |お部屋
    const bool beginsNewWord = !isHiragana(gap.after) || beginsPoliteWord;
    return beginsNewWord ? harmBeforeNewWord(gap) : harmWithinHiragana(gap);
}

Harm harmOf(Gap gap) {
    auto [earlier, before, after, later] = gap;
    if (isBlank(before) || isAmong(before, U"。！？!?♪")) return AfterSentence;
    if (isAmong(before, U"、，…‥：")) return AfterClause;
    if (isAmong(after, U"「『（【(")) return AfterPhrase;
    if (isHiragana(before)) return harmAfterHiragana(gap);
    if (isHiragana(after)) return WithinWord;  // before an ending or a particle
    if (isDigit(before) || (isKatakana(before) && isKatakana(after))) return WithinName;
    if (isKanji(before) && isKanji(after)) return WithinWord;
    return isAmong(before, U"」』）】)・") ? AfterPhrase : WithinCompound;
}

// A stub on the last line is worse than any break, unless it is a word of two kanji.
float harmOfLastLine(std::u32string_view line) {
    if (line.size() == 1) return 200;
    if (line.size() == 2 && !std::ranges::all_of(line, isKanji)) return 80;
    return line.size() <= 3 ? 10 : line.size() == 4 ? 5 : 0;
}

float harmOfRoomLeft(float share) { return 20 * share * share; }

// The best layout of the rest of a paragraph, from some letter on.
struct Setting {
    int lines = 0;
    float harm = 0;
    std::size_t endOfLine = 0;
    bool isNoWorseThan(const Setting& other) const {
        return lines != other.lines ? lines < other.lines : harm <= other.harm;
    }
};

}  // namespace

// Works from the last letter back to the first: each line that could begin there is tried with the best setting of the
// rest.
std::vector<std::size_t> endsOfLines(std::u32string_view letters, std::span<const float> advances, float width) {
    constexpr float rounding = 0.01f;
    const std::size_t count = letters.size();
    std::vector<std::optional<Harm>> breaks(count);  // none before what belongs to the letter before it
    for (std::size_t at = 1; at < count; ++at)
        if (Gap gap(letters, at); advances[at] > 0 && mayBreak(gap)) breaks[at] = harmOf(gap);

    std::vector<Setting> from(count + 1);
    for (std::size_t first = count; first-- > 0;) {
        std::optional<Setting> best;
        std::size_t end = first;
        auto tryLine = [&](float harm) {
            Setting setting{from[end].lines + 1, from[end].harm + harm, end};
            if (!best || setting.isNoWorseThan(*best)) best = setting;
        };
        float taken = 0;
        do {
            taken += advances[end++];
            if (end == count)
                tryLine(harmOfLastLine(letters.substr(first)));
            else if (breaks[end])
                tryLine(static_cast<float>(*breaks[end]) + harmOfRoomLeft(1 - taken / width));
        } while (end < count && (taken + advances[end] <= width + rounding || isBlank(letters[end])));
        if (!best) tryLine(WithinName);
        from[first] = *best;
    }

    std::vector<std::size_t> ends{from[0].endOfLine};
    while (ends.back() < count) ends.push_back(from[ends.back()].endOfLine);
    return ends;
}

}  // namespace engine
