#include "engine/engine.h"
#include <gmock/gmock.h>
#include <gtest/gtest.h>

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

class LayoutTest : public testing::Test {
protected:
    LayoutTest() {
        forgetLayouts();
        setSearchPaths({writablePath()});
        setLogListener([this](LogLevel, const std::string& line) { lines.push_back(line); });
    }
    ~LayoutTest() override { setLogListener({}); }

    Node* load(const std::string& text) {
        write("test.csb", text);
        return loadLayout("test.csb");
    }
    static void write(const std::string& file, const std::string& text) {
        ASSERT_TRUE(writeFile(writablePath() + file, text));
    }

    std::vector<std::string> lines;
};

class TimelineTest : public LayoutTest {
protected:
    Node* show(const std::string& text) {
        root = load(text);
        auto* scene = make<Scene>();
        scene->addChild(root);
        replaceScene(scene);
        step(0);
        timeline = loadTimeline("test.csb");
        root->run(timeline);
        return root;
    }
    void runFrames(int frames, int sixtieths = 1) {
        for (int i = 0; i < frames; ++i) step(static_cast<float>(sixtieths) / 60);
    }

    RefPtr<Node> root;
    RefPtr<Timeline> timeline;
};

}  // namespace

TEST_F(LayoutTest, NodesGetTheAttributesOfTheirElements) {
    Node* root = load(R"(
        <layout size="640 1136">
          <panel name="window" at="320 568" anchor="0.5 0.5" size="560 400" color="#102030/128" touch="yes">
            <text name=" title" at="280 300" area="480 0" font="32" color="#5b3a1e" align="center" text="やあ&#10;!"/>
            <node name="mark" scale="-1 2" rotation="90" opacity="40" visible="no" z="-3" tag="7"/>
          </panel>
        </layout>)");
    EXPECT_EQ(root->size(), (Size{640, 1136}));
    auto* window = need<Panel>(root, "window");
    EXPECT_EQ(window->boundingBox(), (Rect{40, 368, 560, 400}));
    EXPECT_TRUE(window->isTouchEnabled() && window->isCascading());
    auto* title = need<Text>(window, " title");
    EXPECT_EQ(title->text(), "やあ\n!");
    EXPECT_EQ(title->textColor(), (Color{0x5b, 0x3a, 0x1e}));
    EXPECT_EQ(title->style().size, 32);
    auto* mark = need(root, "window/mark");
    EXPECT_EQ(std::tuple(mark->scaleX(), mark->scaleY(), mark->rotation(), mark->opacity(), mark->isVisible(),
                         mark->z(), mark->tag()),
              std::tuple(-1.f, 2.f, 90.f, 40, false, -3, 7));
    EXPECT_THAT(lines, ElementsAre());
}

TEST_F(LayoutTest, LikeCopiesALayoutOrANodeAndChangesOnlyWhatIsWritten) {
    write("popup.csb", R"(
        <layout size="640 1136">
          <panel name="window" at="10 20" size="100 100"><node name="close" origin="1 0.5" at="-10 4"/></panel>
          <node name="front"/>
          <animation name="in" frames="10"/><animation name="out" frames="5"/>
        </layout>)");
    write("kit.csb", R"(<layout><node name="styles"><text name="title" font="40" color="#ff0000"/></node></layout>)");
    Node* root = load(R"(
        <layout like="popup.csb">
          <panel name="window" size="200 50">
            <text name="caption" like="kit.csb/title" color="#00ff00"/>
            <node name="row_1"><node name="cell" at="1 2"/></node>
            <node like="row_1" name="row_2" at="0 80"/>
          </panel>
          <animation name="in" frames="3"/>
        </layout>)");
    Node* window = need(root, "window");
    EXPECT_EQ(window->boundingBox(), (Rect{10, 20, 200, 50}));
    EXPECT_EQ(need(window, "close")->position(), (Vec2{190, 29}));
    EXPECT_EQ(root->children().back()->name(), "front");
    EXPECT_EQ(need<Text>(window, "caption")->style().size, 40);
    EXPECT_EQ(need<Text>(window, "caption")->textColor(), (Color{0, 255, 0}));
    EXPECT_EQ(need(window, "row_2/cell")->position(), (Vec2{1, 2}));
    auto* timeline = loadTimeline("test.csb");
    EXPECT_EQ(timeline->frameRange("in")->last, 3);
    EXPECT_EQ(timeline->frameRange("out")->first, 4);
    EXPECT_EQ(timeline->frameRange("out")->last, 9);
    EXPECT_THAT(lines, ElementsAre());
}

TEST_F(LayoutTest, AFaultIsLoggedOnceWithItsFileAndLine) {
    write("a.csb", "<layout><use layout='test.csb'/></layout>");
    write("b.csb", "<layout like='test.csb'/>");
    std::string bomb = "<layout><node name='n0'/>";  // each node has two copies of the one before: 2^60 in the end
    for (int i = 1; i < 60; ++i) {
        std::string like = "<node like='n" + std::to_string(i - 1) + "'/>";
        bomb += "<node name='n" + std::to_string(i) + "'>" + like + like + "</node>";
    }
    struct {
        std::string text, line;
    } cases[] = {
        {"<layout>\n<node>\n</layout>", "test.csb:3: Start-end tags mismatch"},
        {"", "test.csb:1: No document element found"},
        {"<panel/>", "test.csb:1: a file begins with <layout>, not <panel>"},
        {"<layout>\n<use name='x' layout='none.csb'/></layout>", "test.csb:2: there is no layout \"none.csb\""},
        {"<layout>\n<use name='x' layout='a.csb'/></layout>", "a.csb:1: \"test.csb\" stands in itself"},
        {"<layout like='b.csb'/>", "b.csb:1: \"test.csb\" starts from itself"},
        {"<layout>\n\n<buton name='x'/></layout>", "test.csb:3: there is no element <buton>"},
        {"<layout>\n<panel text='x'/></layout>", "test.csb:2: a panel has no \"text\""},
        {"<layout>\n<panel size='100'/></layout>", "test.csb:2: \"100\" is no value for size"},
        {"<layout>\n<panel origin='1'/></layout>", "test.csb:2: \"1\" is no value for origin"},
        {"<layout size='1e30 100'/>", "test.csb:1: \"1e30 100\" is no value for size"},
        {"<layout><panel size='nan 100'/></layout>", "test.csb:1: \"nan 100\" is no value for size"},
        {"<layout><animation name='in'>\n<move node='x' y='1'/></animation></layout>",
         "test.csb:2: there is no node \"x\""},
        {"<layout><node name='x'/><animation name='in'>\n<move node='x' y='4:1 2:3'/></animation></layout>",
         "test.csb:2: \"4:1 2:3\" is no value for y"},
        {bomb + "</layout>", "test.csb:1: the layout has more than 5000 elements"},
    };
    for (auto& [text, line] : cases) {
        forgetLayouts();
        lines.clear();
        load(text);
        load(text);
        EXPECT_THAT(lines, ElementsAre(HasSubstr(line))) << text;
    }
    lines.clear();
    EXPECT_FALSE(loadLayout("missing.csb"));
    EXPECT_FALSE(loadLayout("missing.csb"));
    EXPECT_THAT(lines, ElementsAre(HasSubstr("there is no layout \"missing.csb\"")));
}

TEST_F(TimelineTest, TheCallbackAtTheEndMayStartTheNextAnimation) {
    show(R"(
        <layout>
          <panel name="window"/>
          <animation name="in"><move node="window" x="0:0 20:100"/></animation>
          <animation name="wait" frames="60"><move node="window" y="0:0 60:60"/></animation>
        </layout>)");
    for (int sixtieths : {1, 2}) {
        int calls = 0;
        timeline->play("in", /*loop=*/false, [&] {
            ++calls;
            EXPECT_EQ(need(root, "window")->position().x, 100);
            timeline->play("wait", /*loop=*/true);
        });
        runFrames(20 / sixtieths - 1, sixtieths);
        EXPECT_EQ(calls, 0);
        runFrames(1, sixtieths);
        EXPECT_EQ(calls, 1);
        runFrames(40, sixtieths);
        EXPECT_EQ(calls, 1);
        EXPECT_FLOAT_EQ(need(root, "window")->position().y, static_cast<float>(40 * sixtieths % 60));
    }
    timeline->pause();
    need(root, "window")->setPosition({7, 7});
    runFrames(60);
    EXPECT_EQ(need(root, "window")->position(), (Vec2{7, 7}));
}

TEST_F(TimelineTest, ValuesGlideBetweenKeysOrJumpAtASteppedKey) {
    struct {
        const char *move, *text;
        std::vector<float> values;  // at frames 0, 2, 4, 6, 8
    } cases[] = {
        {"x", "0:0 4:100 8:0", {0, 50, 100, 50, 0}},
        {"x", "4:10 8:20", {10, 10, 10, 15, 20}},
        {"x", "0:0 step 4:100 out 8:0", {0, 0, 100, 25, 0}},
        {"at", "0:100,5 8:0,5", {100, 75, 50, 25, 0}},
        {"x", "9", {9, 9, 9, 9, 9}},
    };
    for (auto& [move, text, values] : cases) {
        forgetLayouts();
        show(std::string("<layout><node name='a'/><animation name='in' frames='8'><move node='a' ") + move + "='" +
             text + "'/></animation></layout>");
        timeline->play("in");
        for (float value : values) {
            EXPECT_FLOAT_EQ(need(root, "a")->position().x, value) << text;
            runFrames(2);
        }
    }
}

TEST_F(TimelineTest, AJumpAppliesItsFrameAtOnceAndChangesNoOtherNode) {
    root = load(R"(
        <layout>
          <node name="a"/><node name="b"/><node name="c"/>
          <animation name="off" show=""/>
          <animation name="01" show="a b"/>
          <animation name="02" show="b"/>
          <animation name="move" from="100"><move node="a" scale="0:2 10:3" visible="0:no 5:yes"/></animation>
        </layout>)");
    timeline = loadTimeline("test.csb");
    root->run(timeline);
    auto visible = [this] {
        std::string names;
        for (auto& child : root->children()) names += child->isVisible() ? child->name() : "";
        return names;
    };
    timeline->play("01");
    EXPECT_EQ(visible(), "abc");
    timeline->jumpToFirstFrame("02");
    EXPECT_EQ(visible(), "bc");
    timeline->jumpToLastFrame("off");
    EXPECT_EQ(visible(), "c");
    timeline->jumpToFrame(105);
    EXPECT_EQ(visible(), "ac");
    EXPECT_EQ(need(root, "a")->scale(), 2.5f);
    timeline->jumpToLastFrame("unknown");
    EXPECT_EQ(need(root, "a")->scale(), 2.5f);
}

TEST_F(TimelineTest, AnAnimationMovesNodesByNameButNoneOfANestedLayout) {
    write("inner.csb", "<layout><node name='a'/><animation name='in'><move node='a' x='5'/></animation></layout>");
    show(R"(
        <layout>
          <use name="part" layout="inner.csb"/>
          <node name="a"/><node name="gone"/>
          <node/><node><node name="b"/></node>
          <animation name="in">
            <move node="a" x="3"/><move node="b" x="8"/><move node="part" y="4"/><move node="gone" y="4"/>
          </animation>
        </layout>)");
    root->removeChild("gone");
    timeline->play("in");
    EXPECT_EQ(need(root, "a")->position(), (Vec2{3, 0}));
    EXPECT_EQ(need(root, "//b")->position(), (Vec2{8, 0}));
    EXPECT_EQ(need(root, "part")->position(), (Vec2{0, 4}));
    EXPECT_EQ(need(root, "part/a")->position(), (Vec2{0, 0}));

    auto* inner = loadTimeline("inner.csb");
    need(root, "part")->run(inner);
    inner->play("in");
    EXPECT_EQ(need(root, "part/a")->position(), (Vec2{5, 0}));
}

TEST_F(TimelineTest, TheEndIsReportedOnceUnlessSomethingElseIsPlayedBefore) {
    show("<layout><animation name='in' frames='10'/><animation name='out' frames='10'/></layout>");
    int calls = 0;
    auto count = [&calls] { ++calls; };

    timeline->play("in", /*loop=*/false, count);
    timeline->jumpToLastFrame("in");
    runFrames(30);
    EXPECT_EQ(calls, 0) << "dropped by a jump";

    timeline->play("in", /*loop=*/false, count);
    timeline->play("out");
    runFrames(30);
    EXPECT_EQ(calls, 0) << "dropped by another animation";

    timeline->play("in", /*loop=*/false, count);
    runFrames(5);
    timeline->pause();
    runFrames(30);
    timeline->resume();
    runFrames(4);
    EXPECT_EQ(calls, 0);
    runFrames(30);
    EXPECT_EQ(calls, 1) << "kept by a pause";

    timeline->play("in", /*loop=*/true, count);
    runFrames(35);
    EXPECT_EQ(calls, 4) << "once a round";

    calls = 0;
    timeline->setSpeed(0.5f);
    timeline->play("in", /*loop=*/false, count);
    runFrames(19);
    EXPECT_EQ(calls, 0);
    step(10);
    EXPECT_EQ(calls, 1) << "also when a frame is late";

    EXPECT_THAT(lines, ElementsAre());
    timeline->play("unknown", /*loop=*/true, count);
    EXPECT_EQ(calls, 1);
    runFrames(3);
    EXPECT_EQ(calls, 2) << "so that nothing hangs";
    EXPECT_THAT(lines, ElementsAre(HasSubstr("test.csb: there is no animation \"unknown\"")));
}

TEST_F(TimelineTest, TheCallbackAtTheEndMayDeleteTheAnimatedNode) {
    show("<layout><node name='a'/><animation name='in'><move node='a' x='0:0 2:1'/></animation></layout>");
    std::string told;
    timeline->play("in", /*loop=*/false,
                   [this, &told, word = std::string("a text too long to be kept inside its object")] {
                       root->removeFromParent();
                       timeline = nullptr;
                       root = nullptr;
                       told = word;
                   });
    runFrames(5);
    EXPECT_EQ(told, "a text too long to be kept inside its object");
}
