#include "engine/draw/FontFile.h"
#include "engine/engine.h"
#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;

namespace {

struct Wrapping {
    const char* text;
    float letters;  // the width of a line, in letters
    std::vector<std::string> lines;
};

class WrappingTest : public testing::TestWithParam<Wrapping> {};

}  // namespace

TEST_P(WrappingTest, LinesBreakWhereAReaderExpectsIt) {
    auto& [text, letters, lines] = GetParam();
    TextStyle style;
    style.size = style.lineHeight = 20;
    style.area = {letters * 20, 0};
    TextBlock block = layOut(text, style);
    EXPECT_EQ(block.lines, lines);
    EXPECT_FLOAT_EQ(block.size.height, 20 * static_cast<float>(lines.size()));
}

const Wrapping wrappings[] = {
    {"", 5, {}},
    {"あいうえお", 5, {"あいうえお"}},
    {"a\n\nb\n", 5, {"a", "", "b", ""}},
    {"¥120", 0, {"￥120"}},
    // No line begins with a closing sign or ends with an opening one, unless there are no other letters.
    {"あいうえお。かきく", 5, {"あいうえ", "お。かきく"}},
    {"あいうえ「おか」", 5, {"あいうえ", "「おか」"}},
    {"」」」」」」」", 5, {"」」」」」", "」」"}},
    // Words and numbers stay whole if they fit. A blank at the end of a line takes no room.
    {"go on to Paris", 4, {"go on to", "Paris"}},
    {"in Constantinople", 5, {"in", "Constantin", "ople"}},
    {"　あ い", 3, {"　あ", "い"}},
    {"やったね！　大当たり", 5, {"やったね！", "大当たり"}},
    {"残り100円です", 4, {"残り100", "円です"}},
    {"残り1000円", 3, {"残り", "1000円"}},
    {"賞金１，５００円", 6, {"賞金", "１，５００円"}},
    {"合計12万3456円", 5, {"合計", "12万3456円"}},
    // If one or two letters were left for the last line, the line before breaks earlier.
    {"あいうえおかきくけこさ", 10, {"あいうえおか", "きくけこさ"}},
    {"金のサイコロを手に入れた！", 12, {"金のサイコロを", "手に入れた！"}},
    {"家具を置くと友だちが遊びに来るよ。", 15, {"家具を置くと友だちが", "遊びに来るよ。"}},
    {"ふかふかの椅子", 6, {"ふかふかの", "椅子"}},
    // Lines break after a sentence, a clause or a phrase.
    {"おやつをありがとう。おいしかったよお。", 16, {"おやつをありがとう。", "おいしかったよお。"}},
    {"観覧車のてっぺんから、島まで見わたせる。", 16, {"観覧車のてっぺんから、", "島まで見わたせる。"}},
    {"みんなでお部屋を見よう", 7, {"みんなで", "お部屋を見よう"}},
    {"旅の記録を引き継ぎます", 8, {"旅の記録を", "引き継ぎます"}},
    // Lines don't break after a clause if this needs one more line.
    {"あ、ひまわりがさいた", 5, {"あ、ひまわ", "りがさいた"}},
};
INSTANTIATE_TEST_SUITE_P(Texts, WrappingTest, testing::ValuesIn(wrappings));

TEST(TextTest, ATextHasItsSizeBeforeItIsDrawn) {
    auto* text = make<Text>("日本語abc", 30.f);
    EXPECT_EQ(text->size(), (Size{135, 36}));
    text->setFontSize(20);
    EXPECT_EQ(text->size(), (Size{90, 24}));
    text->setBoxSize({60, 0});
    EXPECT_EQ(text->size(), (Size{60, 48}));
    text->setBoxSize({60, 100});
    EXPECT_EQ(text->size(), (Size{60, 100}));
    text->setFont("no such font.ttf");
    text->setOutline({0, 0, 0}, 4);
    EXPECT_EQ(text->size(), (Size{60, 100}));
}

TEST(TextTest, ATextHasTheSameSizeOnScreensOfAnySharpness) {
    TextStyle style;
    style.size = 23;
    style.area = {300, 0};
    TextBlock block = layOut("サイコロを振って、日本中を旅しよう！ついたマスでお金やアイテムがもらえるよ。", style);
    for (float sharpness : {1.f, 1.6875f, 3.f}) {
        setTextSharpness(sharpness);
        Rect area = paintText(block, style, {}).at(0).area;
        EXPECT_NEAR(area.width, 299 + 2 / sharpness, 4) << sharpness;
        EXPECT_NEAR(area.height, block.size.height + 2 / sharpness, 1) << sharpness;
    }
}

TEST(TextTest, ALongTextIsSplitIntoPicturesThatAnyGraphicsChipAccepts) {
    std::string lines;
    for (int i = 0; i < 500; ++i) lines += "規約\n";
    TextBlock block = layOut(lines, {});
    std::vector<TextPicture> pictures = paintText(block, {}, {});
    float below = block.size.height;
    for (auto& picture : pictures) {
        EXPECT_LE(picture.frame.size.height, 1100);
        EXPECT_NEAR(picture.area.y + picture.area.height, below, 4);
        below = picture.area.y;
    }
    EXPECT_NEAR(below, 0, 4);
}

TEST(TextTest, SymbolsAndEmojiInNamesAreDrawnWithOtherFonts) {
    FontFile& japanese = fontNamed("");
    for (const char* name : {"♥", "é", "😀", "🎀", "❤️", "👨‍👩‍👧", "👍🏽", "🇯🇵"}) {
        TextBlock block = layOut(name, {});
        for (auto& run : splitByFont(block.lines.at(0), japanese)) EXPECT_NE(run.font, &japanese) << name;
        EXPECT_NEAR(paintText(block, {}, {}).at(0).area.width, block.size.width + 2, 2) << name;
    }
    EXPECT_EQ(layOut("👍🏽", {}).size, layOut("👍", {}).size);
    EXPECT_EQ(splitByFont("みゆ♥です", japanese).size(), 3);
}

TEST(TextTest, SignsThatNoFontHasAreReplacedBySimilarOnes) {
    EXPECT_THAT(layOut("𠮷野で鷗を見て頰が赤い", {}).lines, ElementsAre("吉野で鴎を見て頬が赤い"));
    EXPECT_THAT(layOut("🩷みゆ🤍", {}).lines, ElementsAre("❤みゆ♡"));
}

// Some devices write が as か and a combining mark, and add an invisible sign to 葛, for a variant of the kanji.
TEST(TextTest, CombiningMarksAndVariationSelectorsTakeNoRoom) {
    EXPECT_EQ(layOut("か\u3099は\u309A", {}).size, layOut("がぱ", {}).size);
    EXPECT_EQ(layOut("葛\U000E0100城", {}).size, layOut("葛城", {}).size);
    TextStyle narrow;
    narrow.area.width = 2 * narrow.size;
    EXPECT_THAT(layOut("か\u3099か\u3099か\u3099か\u3099", narrow).lines,
                ElementsAre("か\u3099か\u3099", "か\u3099か\u3099"));
}

TEST(TextTest, AnEmojiOrALetterWithAMarkCountsAsOneLetter) {
    for (std::string six : {"ねこの部屋♡", "❤️☀️ねこの家", "👍🏽いいお部屋",
                            "か\u3099き\u3099く\u3099け\u3099こ\u3099は\u309A", "Zoe\u0308 b!"}) {
        EXPECT_EQ(bytesOfLetters(six, 6), six.size()) << six;
        EXPECT_EQ(bytesOfLetters(six + "x", 6), six.size()) << six;
    }
    EXPECT_EQ(bytesOfLetters("\u200B\u200B\u200B", 2), 6) << "a name cannot be longer than its letters allow";
}
