#include "engine/engine.h"
#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;

namespace {

class WidgetTest : public testing::Test {
protected:
    WidgetTest() : scene(make<Scene>()) {
        replaceScene(scene);
        step(0);
    }
    void touch(TouchPhase phase, Vec2 at) {
        feedTouch(0, phase, at);
        step(1 / 60.f);
    }
    void tap(Vec2 at) {
        touch(TouchPhase::Began, at);
        touch(TouchPhase::Ended, at);
    }
    template <class T> T* show(Rect area) {
        auto* widget = make<T>();
        widget->setAnchor({0, 0});
        widget->setSize({area.width, area.height});
        widget->setPosition({area.x, area.y});
        scene->addChild(widget);
        return widget;
    }

    RefPtr<Scene> scene;
};

}  // namespace

TEST_F(WidgetTest, ATextFieldAcceptsTextUpToItsMaximalLength) {
    RefPtr<TextField> name = show<TextField>({0, 0, 300, 60});
    auto* code = show<TextField>({0, 100, 300, 60});
    std::vector<std::string> events;
    for (TextField* field : {name.get(), code}) {
        const char* which = field == name ? "name" : "code";
        field->onEditingBegan = [&events, which](TextField*) { events.push_back(std::string(which) + " began"); };
        field->onChanged = [&events](TextField* field) { events.push_back(field->text()); };
        field->onEditingEnded = [&events, which](TextField*) { events.push_back(std::string(which) + " done"); };
    }
    name->setMaxLength(6);
    TextField::type("nobody listens");
    tap({100, 30});
    EXPECT_TRUE(name->isEditing());
    TextField::type("ズータ姫です。");
    for (int letter = 0; letter < 2; ++letter) TextField::backspace();
    TextField::type("😀b");
    tap({100, 130});
    code->setKeyboard(TextField::Keyboard::Url);
    TextField::type("1あ2 \n3");
    EXPECT_FALSE(code->isEditing());
    EXPECT_THAT(events, ElementsAre("name began", "ズータ姫です", "ズータ姫で", "ズータ姫で😀", "name done",
                                    "code began", "12", "code done"));
    name->beginEditing();
    name->removeFromParent();
    EXPECT_FALSE(name->isEditing());
    EXPECT_EQ(events.back(), "name began");
}

// Japanese input shows a composition, letters that can still be converted, and types them once they are accepted.
TEST_F(WidgetTest, ATextFieldKeepsTheCompositionWhenThePlayerLeavesIt) {
    auto* name = show<TextField>({0, 0, 300, 60});
    TextField::compose("nobody listens");
    tap({100, 30});
    TextField::compose("にほn");
    EXPECT_EQ(name->text(), "");
    TextField::type("日本");
    TextField::compose("");
    TextField::compose("ご");
    EXPECT_EQ(name->text(), "日本");
    tap({100, 130});
    EXPECT_EQ(name->text(), "日本ご");
}

// On Android, SDL reports no compositions: to convert a word, the keyboard deletes its letters and types kanji. Letters
// beyond the maximal length must count, else the deletion would reach earlier words.
TEST_F(WidgetTest, ConvertingAWordThatIsTooLongDeletesNoEarlierWords) {
    auto* name = show<TextField>({0, 0, 300, 60});
    name->setMaxLength(6);
    tap({100, 30});
    for (const char* letter : {"南", "の", "お", "へ", "や", "で", "す", "よ"}) TextField::type(letter);
    EXPECT_EQ(name->text(), "南のおへやで");
    for (int letter = 0; letter < 5; ++letter) TextField::backspace();
    TextField::type("部屋です");
    EXPECT_EQ(name->text(), "南のお部屋で");
    tap({100, 130});
    name->beginEditing();
    TextField::backspace();
    EXPECT_EQ(name->text(), "南のお部屋")
        << "the letters beyond the limit are forgotten when the player leaves the field";
}

// A field for web addresses refuses Japanese letters, but the keyboard may still type them. To turn は into ば and then
// ぱ, the keyboard deletes the former letter each time, although the field has not taken it.
TEST_F(WidgetTest, ConvertingRefusedLettersDeletesNoEarlierOnes) {
    auto* code = show<TextField>({0, 0, 300, 60});
    code->setKeyboard(TextField::Keyboard::Url);
    code->setMaxLength(4);
    tap({100, 30});
    TextField::type("A1");
    TextField::type("は");
    for (const char* letter : {"ば", "ぱ"}) {
        TextField::backspace();
        TextField::type(letter);
    }
    EXPECT_EQ(code->text(), "A1");
    TextField::type("B2C");
    EXPECT_EQ(code->text(), "A1B2");
    for (int letter = 0; letter < 5; ++letter) TextField::backspace();
    EXPECT_EQ(code->text(), "A");
    code->setText("");
    TextField::type("は");
    TextField::backspace();
    TextField::type("D");
    EXPECT_EQ(code->text(), "D");
}

TEST_F(WidgetTest, ACheckBoxReportsOnlyThePlayersChanges) {
    auto* box = show<CheckBox>({0, 0, 50, 50});
    std::vector<bool> events;
    box->onChanged = [&](CheckBox* box) { events.push_back(box->isSelected()); };
    box->setSelected(true);
    tap({20, 20});
    tap({20, 20});
    touch(TouchPhase::Began, {20, 20});
    touch(TouchPhase::Ended, {200, 20});
    EXPECT_THAT(events, ElementsAre(false, true));
}

TEST_F(WidgetTest, ATapMayDriftALittleOffItsWidget) {
    std::string taps;
    const auto add = [&](char name, Rect area) {
        auto* button = show<Panel>(area);
        button->setTouchFunction([&taps, name](Widget*, TouchPhase phase) {
            if (phase == TouchPhase::Ended) taps += name;
        });
    };
    add('a', {0, 0, 100, 50});
    add('b', {0, 55, 100, 50});
    add('c', {0, 110, 100, 50});
    for (float drift : {-30.f, -15.f, 0.f, 15.f, 30.f}) {  // from b's edge towards a or c
        const float edge = drift < 0 ? 56 : 104;
        touch(TouchPhase::Began, {50, edge});
        touch(TouchPhase::Ended, {50, edge + drift});
        taps += ' ';
    }
    EXPECT_EQ(taps, " b b b  ");

    taps.clear();
    touch(TouchPhase::Began, {50, 104});
    feedTouch(1, TouchPhase::Began, {50, 111});
    feedTouch(1, TouchPhase::Ended, {50, 111});
    touch(TouchPhase::Ended, {50, 104});
    EXPECT_EQ(taps, "cb") << "a second finger taps the button under it";

    touch(TouchPhase::Began, {50, 2});
    show<Panel>({0, 0, 640, 1136})->setTouchEnabled(true);
    touch(TouchPhase::Ended, {50, -2});
    EXPECT_EQ(taps, "cb") << "a panel has opened over the button";
}

TEST_F(WidgetTest, ASliderFollowsTheFinger) {
    auto* slider = show<Slider>({100, 0, 200, 50});
    std::vector<int> events;
    slider->onChanged = [&](Slider* slider) { events.push_back(slider->percent()); };
    slider->setPercent(30);
    touch(TouchPhase::Began, {200, 20});
    touch(TouchPhase::Moved, {251, 20});
    touch(TouchPhase::Moved, {251, 30});
    touch(TouchPhase::Moved, {400, 20});
    touch(TouchPhase::Ended, {400, 20});
    EXPECT_THAT(events, ElementsAre(50, 76, 100));
}

TEST_F(WidgetTest, ATapOnAWebPanelOpensItsPageInTheBrowser) {
    auto* page = show<WebPanel>({0, 0, 300, 200});
    page->load("https://example.com/news");
    tap({100, 100});
    ASSERT_EQ(systemRequests().size(), 1u);
    EXPECT_EQ(systemRequests()[0].text, page->url());
}

namespace {

class LookTest : public WidgetTest {
protected:
    LookTest() {
        for (auto& [name, color] : std::map<std::string, Color>{{"red", red}, {"green", green}, {"blue", blue}}) {
            std::vector<std::uint8_t> pixels;
            for (int i = 0; i < 40 * 20; ++i) pixels.insert(pixels.end(), {color.r, color.g, color.b, 255});
            addPicture(name, Texture::fromPixels(40, 20, pixels));
        }
    }
    Color colorAt(Node* node, Vec2 at) {
        auto* target = make<RenderTarget>(node->size());
        target->draw(node);
        std::vector<std::uint8_t> pixels = target->pixels();
        const std::uint8_t* p =
            &pixels[4 * static_cast<std::size_t>((node->size().height - at.y) * node->size().width + at.x)];
        return {p[0], p[1], p[2], p[3]};
    }
    static constexpr Color red{255, 0, 0}, green{0, 255, 0}, blue{0, 0, 255}, transparent{0, 0, 0, 0};
};

}  // namespace

TEST_F(LookTest, AButtonShowsThePictureOfItsState) {
    auto* button = make<Button>();
    button->setPictures("red", "green", "blue");
    EXPECT_EQ(button->size(), (Size{40, 20}));
    button->setPosition({100, 100});
    scene->addChild(button);
    EXPECT_EQ(colorAt(button, {20, 10}), red);
    touch(TouchPhase::Began, {100, 100});
    EXPECT_EQ(colorAt(button, {20, 10}), green);
    touch(TouchPhase::Moved, {200, 100});
    EXPECT_EQ(colorAt(button, {20, 10}), red);
    touch(TouchPhase::Moved, {100, 100});
    EXPECT_EQ(colorAt(button, {20, 10}), green);
    button->setTouchEnabled(false);
    touch(TouchPhase::Ended, {100, 100});
    EXPECT_EQ(colorAt(button, {20, 10}), red);
    button->setBright(false);
    EXPECT_EQ(colorAt(button, {20, 10}), blue);
}

TEST_F(LookTest, AButtonShrinksForAMomentWhenItIsTapped) {
    auto* button = make<Button>();
    button->setPictures("red");
    button->setPosition({100, 100});
    scene->addChild(button);
    tap({100, 100});
    EXPECT_EQ(colorAt(button, {0, 10}), transparent);
    shiftDeviceTime(1);
    EXPECT_EQ(colorAt(button, {0, 10}), red);
    shiftDeviceTime(-1);
}

TEST_F(LookTest, ALoadingBarIsFilledToItsPercentage) {
    auto* bar = make<LoadingBar>();
    bar->setFillPicture("red");
    bar->setSize({200, 20});
    bar->setPercent(100 / 3.f);
    EXPECT_EQ(colorAt(bar, {60, 10}), red);
    EXPECT_EQ(colorAt(bar, {70, 10}), transparent);
}

TEST_F(LookTest, TextIsPaintedWithItsOutlineAndShadow) {
    auto* text = make<Text>("■", 100.f, red);
    text->setBoxSize({200, 200});
    text->setAlignment(AlignX::Center, AlignY::Center);
    EXPECT_EQ(colorAt(text, {100, 100}), red);
    EXPECT_EQ(colorAt(text, {20, 100}), transparent);
    int left = 100;
    while (colorAt(text, {static_cast<float>(left), 100}) == red) --left;
    text->setOutline(green, 6);
    EXPECT_EQ(colorAt(text, {static_cast<float>(left) - 3, 100}), green);
    text->setShadow(Text::Shadow{blue, {-20, 0}, 0});
    EXPECT_EQ(colorAt(text, {static_cast<float>(left) - 15, 100}), blue);
    EXPECT_EQ(colorAt(text, {100, 100}), red);
    EXPECT_EQ(text->outlineWidth(), 6);
    EXPECT_EQ(text->shadow()->offset, (Vec2{-20, 0}));
}

TEST_F(LookTest, ABitmapTextShowsOnlyTheLettersOfItsFontSideBySide) {
    setSearchPaths({writablePath()});
    writeFile(writablePath() + "digits.fnt",
              "info face=\"digits\" size=20\n"
              "common lineHeight=30 base=20 scaleW=40 scaleH=20 pages=1 packed=0\n"
              "page id=0 file=\"red\"\n"
              "chars count=2\n"
              "char id=49 x=0 y=0 width=10 height=20 xoffset=2 yoffset=5 xadvance=14 page=0\n"
              "char id=50 x=10 y=0 width=20 height=20 xoffset=0 yoffset=5 xadvance=20 page=0\n");
    auto* text = make<BitmapText>();
    text->setText("1x2");
    text->setFont("digits.fnt");
    EXPECT_EQ(text->size(), (Size{34, 30}));
    EXPECT_EQ(colorAt(text, {1, 15}), transparent);
    EXPECT_EQ(colorAt(text, {3, 15}), red);
    EXPECT_EQ(colorAt(text, {13, 15}), transparent);
    EXPECT_EQ(colorAt(text, {30, 15}), red);
    EXPECT_EQ(colorAt(text, {30, 2}), transparent);
    text->setText("22");
    EXPECT_EQ(text->size().width, 40);
}
