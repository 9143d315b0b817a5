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

// True for a script whose words are only broken at spaces, such as Latin.
bool isOfWord(char32_t letter) {
    return isWithin(letter, U'!', U'\u1FFF') || isDigit(letter) || isWithin(letter, U'Ａ', U'Ｚ') ||
           isWithin(letter, U'ａ', U'ｚ');
}

// A place where a line may be broken, with the letters around it. They are 0 beyond the paragraph.
struct Gap {
    char32_t secondBefore, before, after, secondAfter;

    Gap(std::u32string_view letters, std::size_t index)
        : secondBefore(index > 1 ? letters[index - 2] : 0), before(letters[index - 1]), after(letters[index]),
          secondAfter(index + 1 < letters.size() ? letters[index + 1] : 0) {}
};

// True on both sides of the separator in 1，000, for example.
bool isBesideNumberSeparator(Gap gap) {
    constexpr std::u32string_view separators = U"，．：／万億";
    const bool isBeforeSeparator = isDigit(gap.before) && isAmong(gap.after, separators);
    const bool isAfterSeparator = isDigit(gap.secondBefore) && isAmong(gap.before, separators) && isDigit(gap.after);
    return isBeforeSeparator || isAfterSeparator;
}

// Whether a line may end in this gap between two letters. Japanese has no blanks, so a line can end almost anywhere,
// but not before 。 or after 「, for example.
bool mayBreak(Gap gap) {
    constexpr std::u32string_view neverFirst = U"、。，．・：；？！‼⁉‥…ー〜～々ゝゞヽヾ♪」』）】〕〉》｝］”’％℃"
                                               U"ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ,.:;!?)]}%";
    constexpr std::u32string_view neverLast = U"「『（【〔〈《｛［“‘([{￥¥＄＃＋×";
    const auto [secondBefore, before, after, secondAfter] = gap;
    if (isBlank(after)) return false;  // the line ends after the blank instead
    if (isBlank(before)) {
        const bool isIndent = secondBefore == 0;  // the blank is the first letter of the paragraph
        return !isIndent;
    }
    // Foreign words, such as "hotel", are not divided, and neither are numbers: 1，000 has a separator.
    const bool isWithinWord = isOfWord(before) && isOfWord(after);
    if (isWithinWord || isBesideNumberSeparator(gap)) return false;
    return !isAmong(after, neverFirst) && !isAmong(before, neverLast);
}

// How much a line break disturbs a reader. Japanese has no blanks, but most phrases begin with kanji or katakana and
// end in hiragana, so the change of script shows where words begin. In the examples below, | stands for the break.
enum Harm {
    AfterSentence = 0,
    AfterClause = 2,
    AfterPhrase = 5,
    LikelyAfterPhrase = 9,
    WithinCompound = 16,
    WithinWord = 30,
    WithinInseparable = 40,  // such as a number and its unit: 3|個
};

// Short words that end a phrase, such as に in 駅に. で is also one, but may begin です.
constexpr std::u32string_view particles = U"はがをにへともの";

// True for the first two letters of お部屋, for example.
bool beginPoliteWord(char32_t first, char32_t second) { return isAmong(first, U"おご") && isKanji(second); }

Harm harmBeforeNewWord(Gap gap) {
    const bool isEndOfPhrase = isAmong(gap.before, particles) || isAmong(gap.before, U"てでらば");
    if (isEndOfPhrase) return AfterPhrase;  // 駅に|行く
    const bool isVerbStem = isKanji(gap.secondBefore) && isAmong(gap.before, U"きぎしちびみりえけげせめれっ");
    return isVerbStem ? WithinWord : LikelyAfterPhrase;  // 引き|継ぎ is one word
}

// How much a line break in the gap (| in the examples) would disturb a reader: little if a word or a phrase seems to
// end there. The first rule that fits counts.
Harm harmBetweenHiragana(Gap gap) {
    if (gap.before == U'を') return AfterPhrase;           // 駅を|でる: を always ends a phrase
    if (isAmong(gap.after, particles)) return WithinWord;  // 駅に|は: a particle belongs to the word before it
    const bool isAfterNoun = isKanji(gap.secondBefore) || isKatakana(gap.secondBefore);
    if (isAfterNoun && isAmong(gap.before, particles)) return LikelyAfterPhrase;  // 駅に|いる: に follows a noun
    if (isAmong(gap.before, U"はて")) return WithinCompound;                      // 見て|いる, では|ない
    return WithinWord;                                                            // わか|る
}

Harm harmAfterHiragana(Gap gap) {
    if (beginPoliteWord(gap.before, gap.after)) return WithinInseparable;  // お|部屋: お belongs to the word after it
    // New words mostly begin with a letter of another script, or with the お or ご of a polite word.
    const bool isBeforeNewWord = !isHiragana(gap.after) || beginPoliteWord(gap.after, gap.secondAfter);
    return isBeforeNewWord ? harmBeforeNewWord(gap) : harmBetweenHiragana(gap);
}

// How much it would disturb a reader if a line ended between these letters. The first rule that fits counts.
Harm harmOf(Gap gap) {
    const char32_t before = gap.before, after = gap.after;
    if (isBlank(before) || isAmong(before, U"。！？!?♪")) return AfterSentence;
    if (isAmong(before, U"、，…‥：")) return AfterClause;
    if (isAmong(after, U"「『（【(")) return AfterPhrase;
    if (isHiragana(before)) return harmAfterHiragana(gap);
    if (isHiragana(after)) return WithinWord;                               // 食|べる
    if (isDigit(before)) return WithinInseparable;                          // 3|個
    if (isKatakana(before) && isKatakana(after)) return WithinInseparable;  // ホテ|ル
    if (isKanji(before) && isKanji(after)) return WithinWord;               // 旅|行
    if (isAmong(before, U"」』】）)・")) return AfterPhrase;                // 「駅」|前
    return WithinCompound;                                                  // 温泉|ホテル
}

// How bad a short last line looks. For comparison: the worst line break counts 40.
float harmOfLastLine(std::u32string_view line) {
    switch (line.size()) {
    case 1: return 200;
    case 2: return std::ranges::all_of(line, isKanji) ? 10 : 80;
    case 3: return 10;
    case 4: return 5;
    default: return 0;
    }
}

float harmOfEmptyRoom(float emptyShare) { return 20 * emptyShare * emptyShare; }

// For each letter, the harm of a break before it; nullopt where a line must not be broken.
std::vector<std::optional<Harm>> findBreaks(std::u32string_view letters, std::span<const float> advances) {
    std::vector<std::optional<Harm>> breaks(letters.size());
    for (std::size_t i = 1; i < letters.size(); ++i) {
        const Gap gap(letters, i);
        const bool isMark = advances[i] <= 0;  // such as an accent, which is drawn on the letter before it
        if (!isMark && mayBreak(gap)) breaks[i] = harmOf(gap);
    }
    return breaks;
}

struct TextToDivide {
    std::u32string_view letters;
    std::span<const float> advances;
    float lineWidth;
    std::vector<std::optional<Harm>> breaks = findBreaks(letters, advances);

    // The latest end of a line from `first` on. The line has at least one letter, however wide that is.
    std::size_t endOfFullLine(std::size_t first) const {
        constexpr float rounding = 0.01f;  // the sum of the widths may be a little too large
        float width = advances[first];
        std::size_t end = first + 1;
        // A blank may lie beyond the end of the line, as nobody sees it.
        while (end < letters.size() && (isBlank(letters[end]) || width + advances[end] <= lineWidth + rounding)) {
            width += advances[end];
            ++end;
        }
        return end;
    }

    // Nullopt if the text must not be broken before `end`.
    std::optional<float> harmOfLine(std::size_t first, std::size_t end, float width) const {
        const bool isLastLine = end == letters.size();
        if (isLastLine) return harmOfLastLine(letters.substr(first));
        if (!breaks[end]) return {};
        const float emptyShare = 1 - width / lineWidth;
        return static_cast<float>(*breaks[end]) + harmOfEmptyRoom(emptyShare);
    }
};

// One way to divide the rest of a paragraph into lines. The best one has the fewest lines, and among these the least
// `harm`: how much the places where the lines end disturb a reader.
struct Division {
    int lines = 0;
    float harm = 0;
    std::size_t firstLineEnd = 0;  // the letter with which the second line begins

    bool isNoWorseThan(const Division& other) const {
        return lines != other.lines ? lines < other.lines : harm <= other.harm;
    }
};

// Finds the best way to divide the text from the letter `first` on into lines: the one with the fewest lines and, among
// these, with the least `harm`, whose line ends disturb a reader least. For this, tries each place where the first line
// may end. The rest of the text is already divided: bestFrom[i] is the best way from the letter i on, as endsOfLines()
// calls this function for the last letter first.
Division findBestDivision(const TextToDivide& text, std::size_t first, const std::vector<Division>& bestFrom) {
    const std::size_t fullLineEnd = text.endOfFullLine(first);  // the first line has no room for more
    std::optional<Division> best;
    float width = 0;
    for (std::size_t last = first; last < fullLineEnd; ++last) {  // the last letter of the first line
        const std::size_t end = last + 1;
        width += text.advances[last];
        const std::optional<float> harm = text.harmOfLine(first, end, width);
        if (!harm) continue;  // the line must not end there
        const Division& rest = bestFrom[end];
        const Division division{.lines = 1 + rest.lines, .harm = *harm + rest.harm, .firstLineEnd = end};
        if (!best || division.isNoWorseThan(*best)) best = division;  // of equal ones, the longest first line wins
    }
    if (best) return *best;
    // A word that is wider than the line is cut where the line is full. This counts as much as the worst line break.
    constexpr float harmOfCut = WithinInseparable;
    const Division& rest = bestFrom[fullLineEnd];
    return {.lines = 1 + rest.lines, .harm = harmOfCut + rest.harm, .firstLineEnd = fullLineEnd};
}

}  // namespace

// Finds where the lines of a paragraph should end, so that they are few and disturb a reader least. Begins with the
// last letter: the best way to divide the text from a letter on builds on those from later letters.
std::vector<std::size_t> endsOfLines(std::u32string_view letters, std::span<const float> advances, float width) {
    const TextToDivide text{letters, advances, width};
    const std::size_t count = letters.size();
    std::vector<Division> bestFrom(count + 1);  // the last entry stays empty: no lines follow the end of the text
    std::size_t first = count;
    while (first > 0) {
        --first;
        bestFrom[first] = findBestDivision(text, first, bestFrom);
    }

    // bestFrom[i] tells where a line that begins with the letter i should end. The next line begins there.
    std::vector<std::size_t> ends{bestFrom[0].firstLineEnd};
    while (ends.back() < count) ends.push_back(bestFrom[ends.back()].firstLineEnd);
    return ends;
}

}  // namespace engine
