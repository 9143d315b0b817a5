#include "engine/engine.h"
#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;

namespace {

struct Wrapping {
    const char* text;
    float letters;  // that fit into a line
    std::vector<std::string> lines;
};

class WrappingTest : public testing::TestWithParam<Wrapping> {};

}  // namespace

TEST_P(WrappingTest, BreaksWhereAReaderExpectsIt) {
    auto& [text, letters, lines] = GetParam();
    TextStyle style;
    style.size = style.lineHeight = 20;
    style.area = {letters * 20, 0};
    TextBlock block = layOut(text, style);
    EXPECT_EQ(block.lines, lines);
    EXPECT_FLOAT_EQ(block.size.height, 20 * static_cast<float>(lines.size()));
}

INSTANTIATE_TEST_SUITE_P(
    Texts, WrappingTest,
    testing::Values(Wrapping{"", 5, {}}, Wrapping{"あいうえお", 5, {"あいうえお"}},
                    Wrapping{"あいうえおか", 5, {"あいうえお", "か"}},
                    Wrapping{"あいうえお。か", 5, {"あいうえ", "お。か"}},  // no full stop at the start of a line
                    Wrapping{"あいうえ「おか」", 5, {"あいうえ", "「おか」"}},
                    Wrapping{"」」」」」」」", 5, {"」」」」」", "」」"}}, Wrapping{"a\n\nb\n", 5, {"a", "", "b", ""}},
                    Wrapping{"go on to Rome", 4, {"go on to", "Rome"}},
                    Wrapping{"in Constantinople", 5, {"in", "Constantin", "ople"}},
                    Wrapping{"残り100円です", 4, {"残り100", "円です"}}, Wrapping{"残り1000円", 3, {"残り", "1000円"}},
                    Wrapping{"　あ い", 3, {"　あ", "い"}}, Wrapping{"¥120", 0, {"￥120"}}));

TEST(TextTest, TakesTheRoomOfItsLettersAtOnce) {
    auto* text = make<Text>("日本語abc", 30.f);
    EXPECT_EQ(text->size(), (Size{135, 36}));
    text->setFontSize(20);
    EXPECT_EQ(text->size(), (Size{90, 24}));
    text->setArea({60, 0});
    EXPECT_EQ(text->size(), (Size{60, 48}));
    text->setArea({60, 100});
    EXPECT_EQ(text->size(), (Size{60, 100}));
    text->setFont("no such font.ttf");
    text->setOutline({0, 0, 0}, 4);
    EXPECT_EQ(text->size(), (Size{60, 100}));
}

TEST(TextTest, TakesTheSameRoomHoweverSharpItIsPainted) {
    TextStyle style;
    style.size = 23;
    style.area = {300, 0};
    TextBlock block = layOut("サイコロを振って、日本中を旅しよう！ついたマスでお金やアイテムがもらえるよ。", style);
    for (float sharpness : {1.f, 1.6875f, 3.f}) {
        setTextSharpness(sharpness);
        Rect area = paint(block, style, {}).at(0).area;
        EXPECT_NEAR(area.width, 299 + 2 / sharpness, 4) << sharpness;
        EXPECT_NEAR(area.height, block.size.height + 2 / sharpness, 1) << sharpness;
    }
}

TEST(TextTest, PaintsAnyLengthInPicturesThatFitTheGraphics) {
    std::string lines;
    for (int i = 0; i < 500; ++i) lines += "規約\n";
    TextBlock block = layOut(lines, {});
    std::vector<TextPicture> pictures = paint(block, {}, {});
    float below = block.size.height;
    for (auto& picture : pictures) {
        EXPECT_LE(picture.frame.size.height, 1100);
        EXPECT_NEAR(picture.area.y + picture.area.height, below, 4);
        below = picture.area.y;
    }
    EXPECT_NEAR(below, 0, 4);
}
