#include "Csb/Common/Album/PageGuide.h"
#include "Csb/Common/Game/CSBtn.h"
#include "Csb/Common/Game/CSCommonBG.h"
#include "Csb/Common/Game/CSPopupAlert.h"
#include "Csb/Common/Game/CSPopupSelect.h"
#include "Csb/Common/Game/CSSettingGroup.h"
#include "Csb/Common/Game/CSSwitchOnOff.h"
#include "Csb/Common/Room/CSFurnitureCount.h"
#include "Csb/Common/Story/CSCurtain.h"
#include "Module/UI/AmountText.h"
#include "Module/UI/FittedText.h"
#include "Module/UI/PWVideoPlayer.h"
#include "Module/UI/SimpleCsb.h"
#include "engine/engine.h"
#include "tests/Finger.h"
#include "tests/Run.h"
#include <algorithm>
#include <gtest/gtest.h>

using namespace engine;

namespace {

class CommonPartsTest : public testing::Test {
protected:
    CommonPartsTest() {
        setAssetPath("../assets");
        setSearchPaths({"", "csb"});
        replaceScene(scene);
        step(0);
    }
    ~CommonPartsTest() override { replaceScene(make<Scene>()); }

    CSPopupSelect* ask(const std::string& question) {
        auto* popup = make<CSPopupSelect>(question);
        scene->addChild(popup);
        popup->onTapYes = [this] { answers += "yes "; };
        popup->onTapNo = [this] { answers += "no "; };
        popup->onTapClose = [this] { answers += "close "; };
        popup->show();
        player.wait(0.5);
        return popup;
    }

    RefPtr<Scene> scene = make<Scene>();
    Driver player;
    std::string answers;
};

}  // namespace

TEST_F(CommonPartsTest, TheCommonBackgroundCoversTheScreen) {
    auto* background = make<CSCommonBG>();
    scene->addChild(background);
    player.wait(0.1);
    EXPECT_EQ(background->getSize(), viewSize());
}

TEST_F(CommonPartsTest, APopupWithAQuestionReportsOneAnswerUnlessItStaysOpen) {
    ask("One\\nTwo");
    player.tap("//btn_R//btn").wait(0.1).tap(190, 680).wait(1);
    EXPECT_EQ(answers, "yes ");
    EXPECT_TRUE(scene->children().empty());

    ask("One")->setEnableAutoClose(false);
    player.tap("//btn_R//btn").wait(0.7).tap("//btn_R//btn").wait(0.7).tap("//btn_L//btn").wait(1);
    EXPECT_EQ(answers, "yes yes yes no ");
    ask("One");
    player.tap("//btn_close").wait(1);
    EXPECT_EQ(answers, "yes yes yes no close ");
}

TEST_F(CommonPartsTest, AQuestionOfThreeLinesOpensALargerPopup) {
    EXPECT_EQ(make<CSPopupSelect>("One\\nTwo")->getCsbName(), "popup_YESorNO.csb");
    EXPECT_EQ(make<CSPopupSelect>("One\\nTwo¥nThree")->getCsbName(), "popup_YESorNO_2.csb");
}

TEST_F(CommonPartsTest, AnAmountCountsUpOrDownToEachNewValue) {
    constexpr float maxWidth = 200;
    auto* text = make<Text>("0");
    showAmount(text, 1000, maxWidth);
    EXPECT_EQ(text->text(), "1,000");  // without counting up, as the text is on no screen yet
    scene->addChild(text);
    showAmount(text, 9007199, maxWidth);
    run(0.1);
    EXPECT_GT(text->text().size(), std::string("1,000").size());
    EXPECT_LT(text->text(), "9,007,199");
    // Each number comes while the text still counts to the last one.
    for (std::int64_t next : {8000000, 12, 5}) {
        showAmount(text, next, maxWidth);
        run(0.1);
    }
    run(0.5);
    EXPECT_EQ(text->text(), "5");
    showAmount(text, -1, maxWidth);
    EXPECT_EQ(text->text(), "---");
    showAmount(text, 70, maxWidth);
    EXPECT_EQ(text->text(), "70");
}

TEST_F(CommonPartsTest, LongerCountsOfFurnitureExtendToTheLeft) {
    Node* layout = loadLayout("interior_Text.csb");
    auto* count = make<CSFurnitureCount>(layout);
    auto left = [layout](const char* name) { return need(layout, name)->boundingBox().x; };
    auto right = [layout](const char* name) {
        Rect box = need(layout, name)->boundingBox();
        return box.x + box.width;
    };
    count->setCount(1);
    const float end = right("Text_01");
    constexpr std::pair<int, const char*> cases[] = {{7, "7"},         {99, "99"},       {100, "100"},
                                                     {99999, "99999"}, {120000, "12万"}, {123456, "12万3456"}};
    for (auto [number, text] : cases) {
        count->setCount(number);
        EXPECT_EQ(need<Text>(layout, "Text_01")->text(), text);
        EXPECT_NEAR(right("Text_01"), end, 0.1) << text;
        EXPECT_LE(right("Text_X"), left("Text_01")) << text;
        EXPECT_LT(left("plate"), left("Text_X")) << text;
    }
    count->setMoney(30000);
    EXPECT_EQ(need<Text>(layout, "Text_01")->text(), "30,000円");
    EXPECT_NEAR(right("Text_01"), end, 0.1);
}

TEST_F(CommonPartsTest, TheRowsOfAListFadeWithIt) {
    auto* list = make<TableView>();
    list->setSize({200, 100});
    list->setCascading(true);
    list->cellCount = [] { return 1; };
    list->cellSize = [](int) { return Size{200, 100}; };
    list->cellAt = [](int) {
        auto* cell = make<Node>();
        cell->addChild(make<SimpleCsb>("popup_alert.csb"));
        return cell;
    };
    list->reload();
    auto isSeen = [list] {
        auto* picture = make<RenderTarget>(list->size());
        picture->draw(list);
        return std::ranges::any_of(picture->pixels(), [](int part) { return part != 0; });
    };
    EXPECT_TRUE(isSeen());
    list->setOpacity(0);
    EXPECT_FALSE(isSeen());
}

TEST_F(CommonPartsTest, ALongTextIsCompressedToItsMaximalWidth) {
    auto* text = make<Text>("", 28.f);
    constexpr float maxWidth = 180;
    setFittedText(text, "999,999,999,999", maxWidth);
    EXPECT_NEAR(text->boundingBox().width, maxWidth, 0.1f);
    setFittedText(text, "500", maxWidth);
    EXPECT_EQ(text->scaleX(), 1);
}

TEST_F(CommonPartsTest, ASwitchReportsEachNewState) {
    auto* onOff = make<CSSwitchOnOff>();
    onOff->onTap = [this](bool on) { answers += on ? "on " : "off "; };
    onOff->setPosition({320, 568});
    scene->addChild(onOff);
    onOff->initOnOff(true);
    EXPECT_EQ(answers, "");
    player.tap("//btn_switch").wait(1).tap("//btn_switch").wait(1);
    EXPECT_EQ(answers, "off on ");
}

TEST_F(CommonPartsTest, ATapOnASettingChangesItsValue) {
    bool values[3] = {true, false, false};
    auto* group = make<CSSettingGroup>();
    for (bool& value : values) group->addItem("Setting", &value);
    group->setPosition({20, 300});
    scene->addChild(group);
    EXPECT_EQ(group->size().height, 78 + 3 * 84 + 28);  // the title, the rows and a margin
    player.tap("//btn_01").wait(1);
    // Each row has a "btn_01". The last row is in front, and gets the tap.
    EXPECT_TRUE(values[0] && !values[1] && values[2]);
}

TEST_F(CommonPartsTest, TheWindowOfAnAlertGrowsWithItsText) {
    for (int lines : {1, 7, 12, 70}) {
        std::string message = "The last line";
        for (int line = 1; line < lines; ++line) message.insert(0, "A line\n");
        auto* alert =
            make<CSPopupAlert>(lines == 1 ? CSPopupAlert::BtnType::Gift : CSPopupAlert::BtnType::Close, message);
        scene->addChild(alert);
        alert->show();
        Node* window = need(alert, "//Goal_popup_BG");
        Rect text = need(window, "Text_01")->boundingBox();
        EXPECT_NEAR(text.y, 166, 1) << lines;
        EXPECT_NEAR(window->size().height - text.y - text.height, 42, 1) << lines;
        player.wait(1);
        player.tap(lines == 1 ? "//btn_gift" : "//btn_close").wait(1);
    }
    EXPECT_TRUE(scene->children().empty());
}

TEST_F(CommonPartsTest, AnAlertWithoutButtonsHasItsTextInTheMiddle) {
    for (const char* message : {"Short", "A\ntext\nof\nso\nmany\nlines\nthat\nthe\nwindow\ngrows"}) {
        auto* alert = make<CSPopupAlert>(CSPopupAlert::BtnType::None, message);
        Node* window = need(alert, "//Goal_popup_BG");
        EXPECT_NEAR(need(window, "Text_01")->boundingBox().centre().y, window->size().height / 2, 1);
    }
}

TEST_F(CommonPartsTest, OnlyTheFrontPopupDarkensTheScreen) {
    Node* behind = need(ask("One"), "//collision");
    EXPECT_EQ(behind->opacity(), 255);
    Node* front = need(ask("Two"), "//collision");
    EXPECT_EQ(behind->opacity(), 0);
    EXPECT_EQ(front->opacity(), 255);
    player.tap("//btn_close").wait(1);
    EXPECT_EQ(behind->opacity(), 255);
}

TEST_F(CommonPartsTest, ACurtainRemovesItselfAfterItsAnimation) {
    std::string events;
    auto record = [&events](const char* event) { return [&events, event] { events += event; }; };
    auto addCurtain = [this] {
        auto* curtain = make<CSCurtain>(CSCurtain::Type::White);
        scene->addChild(curtain);
        return curtain;
    };
    addCurtain()->playInAnimation(record("in "));
    player.wait(2);
    addCurtain()->playOutAnimation(record("out "));
    player.wait(2);
    addCurtain()->playInOutAnimation(record("covered "), record("gone"));
    player.wait(3);
    EXPECT_EQ(events, "in out covered gone");
    EXPECT_TRUE(scene->children().empty());
}

TEST_F(CommonPartsTest, OfTwoQuickTapsOnDifferentButtonsOnlyTheFirstCounts) {
    int taps = 0;
    auto addButton = [&](Vec2 position) {
        auto* button = make<CSBtn>("", nullptr);
        button->setPosition(position);
        button->onTap = [&taps] { ++taps; };
        scene->addChild(button);
        return button;
    };
    RefPtr menu = addButton({320, 900}), camera = addButton({320, 200});
    player.wait(0.1).tap(320, 236);
    menu->removeFromParent();
    menu = nullptr;
    player.wait(0.2).tap(320, 936);
    EXPECT_EQ(taps, 1);
    player.wait(0.4).tap(320, 936);
    EXPECT_EQ(taps, 2);

    // Once a popup has closed, taps work at once.
    RefPtr popup = make<CSPopupAlert>(CSPopupAlert::BtnType::Ok, "?");
    scene->addChild(popup);
    popup->show();
    popup->hide();
    player.wait(0.3);
    EXPECT_EQ(popup->parent(), nullptr);
    player.tap(320, 936);
    EXPECT_EQ(taps, 3);
}

// While pressed, a button moves down a little, away from a finger at its upper edge.
TEST_F(CommonPartsTest, AButtonCanBeTappedAtItsUpperEdge) {
    int taps = 0;
    auto* part = make<CSBtn>("", nullptr);
    part->setPosition({320, 568});
    part->onTap = [&taps] { ++taps; };
    scene->addChild(part);
    player.wait(0.1);
    const Node* button = part->getButton("//btn");
    Finger finger;
    finger.down(button->toWorld({button->size().width / 2, button->size().height - 1}));
    finger.up();
    EXPECT_EQ(taps, 1);
}

TEST_F(CommonPartsTest, AButtonThatIsLockedOrDisabledWhilePressedMovesBackUp) {
    auto* part = make<CSBtn>("", nullptr);
    part->setPosition({320, 568});
    scene->addChild(part);
    player.wait(0.1);
    Button* button = part->getButton("//btn");
    const float usualY = button->position().y;
    constexpr int lockedOpacity = 76;
    Finger finger;
    for (bool isLocked : {true, false}) {
        finger.down({320, 568});
        EXPECT_LT(button->position().y, usualY);
        if (isLocked)
            part->getButtonWick("//btn")->lock();
        else
            button->setTouchEnabled(false);
        finger.up();
        EXPECT_EQ(button->position().y, usualY);
        EXPECT_EQ(button->opacity(), isLocked ? lockedOpacity : 255);
        part->getButtonWick("//btn")->unlock();
    }
}

// A developer may copy the line that adds a button, and forget to change its path.
TEST_F(CommonPartsTest, AddingAButtonTwiceOrUsingAMissingOneLogsAnError) {
    auto* part = make<CSBtn>("", nullptr);
    expectError("The button //btn was added twice");
    part->addButton("//btn");
    expectError("Nothing was added as //button");
    part->registerBtnFuncEnded("//button", {});
}

TEST_F(CommonPartsTest, AFilmCanBeShownAgain) {
    auto* film = make<PWVideoPlayer>();
    scene->addChild(film);
    int shown = 0;
    film->onFinishVideo = [&shown] { ++shown; };
    for (int times : {1, 2}) {
        film->showAndPlay();
        player.wait(3);
        EXPECT_EQ(shown, times);
    }
}

// So many photos can be deleted at once that one of nine pages is left.
TEST_F(CommonPartsTest, TheNumbersOfPagesGoWhenOnePageIsLeft) {
    auto* guide = make<PageGuide>();
    guide->setPageGuide(0, 9);
    EXPECT_FALSE(guide->children().empty());
    guide->setPageGuide(0, 1);
    EXPECT_TRUE(guide->children().empty());
}
