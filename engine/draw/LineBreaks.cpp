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

// A last line of one or two characters is worse than any break, unless it is a word of two kanji.
float harmOfLastLine(std::u32string_view line) {
    switch (line.size()) {
    case 1: return 200;
    case 2: return std::ranges::all_of(line, isKanji) ? 10 : 80;
    case 3: return 10;
    case 4: return 5;
    default: return 0;
    }
}

// `emptyShare` is the part of a line that stays empty at its end.
float harmOfEmptyRoom(float emptyShare) { return 20 * emptyShare * emptyShare; }

// The best way to divide a part of a paragraph, from one of its letters to its end, into lines.
struct Division {
    int lines = 0;
    float harm = 0;
    std::size_t firstLineEnd = 0;
    bool isNoWorseThan(const Division& other) const {
        return lines != other.lines ? lines < other.lines : harm <= other.harm;
    }
};

// How much a break before each letter would disturb; nullopt where none is allowed.
std::vector<std::optional<Harm>> findBreaks(std::u32string_view letters, std::span<const float> advances) {
    std::vector<std::optional<Harm>> breaks(letters.size());
    for (std::size_t i = 1; i < letters.size(); ++i) {
        const Gap gap(letters, i);
        const bool isMark = advances[i] <= 0;  // it belongs to the letter before it
        if (!isMark && mayBreak(gap)) breaks[i] = harmOf(gap);
    }
    return breaks;
}

}  // namespace

// Works from the last letter back to the first: finds the best division of the text that begins at each letter. All
// lines that fit are tried as its first one, together with the best division of what follows, which is known already.
std::vector<std::size_t> endsOfLines(std::u32string_view letters, std::span<const float> advances, float width) {
    constexpr float rounding = 0.01f;
    const std::size_t count = letters.size();
    const std::vector<std::optional<Harm>> breaks = findBreaks(letters, advances);
    std::vector<Division> bestFrom(count + 1);  // by the letter at which the text begins
    for (std::size_t i = 0; i < count; ++i) {
        const std::size_t first = count - 1 - i;
        std::optional<Division> best;
        std::size_t end = first;
        auto tryLine = [&](float harm) {
            const Division& rest = bestFrom[end];
            const Division division{rest.lines + 1, rest.harm + harm, end};
            if (!best || division.isNoWorseThan(*best)) best = division;
        };
        float lineWidth = 0;
        bool nextLetterFits = true;
        while (nextLetterFits) {
            lineWidth += advances[end];
            ++end;
            if (end == count)
                tryLine(harmOfLastLine(letters.substr(first)));
            else if (breaks[end])
                tryLine(static_cast<float>(*breaks[end]) + harmOfEmptyRoom(1 - lineWidth / width));
            nextLetterFits = end < count && (lineWidth + advances[end] <= width + rounding || isBlank(letters[end]));
        }
        if (!best) tryLine(WithinName);  // a word that is wider than a line is cut where the line is full
        bestFrom[first] = *best;
    }

    std::vector<std::size_t> ends{bestFrom[0].firstLineEnd};
    while (ends.back() < count) ends.push_back(bestFrom[ends.back()].firstLineEnd);
    return ends;
}

}  // namespace engine
