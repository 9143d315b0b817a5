#include "engine/engine.h"
#include "engine/platform/Wheel.h"
#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;

namespace {

class ListTest : public testing::Test {
protected:
    ListTest() : scene(make<Scene>()) {
        replaceScene(scene);
        step(0);
    }

    void run(float seconds) {
        for (int frames = static_cast<int>(std::lround(seconds / frame)); frames > 0; --frames) step(frame);
    }
    void touch(TouchPhase phase, Vec2 at) {
        feedTouch(0, phase, at);
        step(frame);
    }
    void tap(Vec2 at) {
        touch(TouchPhase::Began, at);
        touch(TouchPhase::Ended, at);
    }
    // Leaves the finger on the screen.
    void pressAndDrag(Vec2 from, Vec2 to, float seconds = 0.2f) {
        touch(TouchPhase::Began, from);
        drag(from, to, seconds);
    }
    void drag(Vec2 from, Vec2 to, float seconds = 0.2f) {
        int steps = static_cast<int>(std::lround(seconds / frame));
        for (int i = 1; i <= steps; ++i)
            touch(TouchPhase::Moved, from + (to - from) * (static_cast<float>(i) / static_cast<float>(steps)));
    }
    void flick(Vec2 from, Vec2 to, float seconds = 0.2f) {
        pressAndDrag(from, to, seconds);
        touch(TouchPhase::Ended, to);
    }

    template <class View> View* show(Size size = {600, 800}) {
        auto* view = make<View>();
        view->setSize(size);
        view->onScroll = [this](ScrollView*, ScrollEvent event) {
            const char* names[] = {"scrolling", "moved", "start", "end", "settled"};
            std::string name = names[static_cast<int>(event)];
            if (event != ScrollEvent::Moved && (events.empty() || events.back() != name)) events.push_back(name);
            moves += event == ScrollEvent::Moved;
        };
        scene->addChild(view);
        return view;
    }
    ListView* showList(int rows) {
        auto* list = show<ListView>();
        for (int i = 0; i < rows; ++i) list->append(row(std::to_string(i), {600, 100}));
        return list;
    }
    Widget* row(const std::string& name, Size size) {
        auto* widget = make<Widget>();
        widget->setName(name);
        widget->setSize(size);
        widget->setSwallowingTouches(false);
        widget->setTouchFunction([this](Widget* sender, TouchPhase phase) {
            if (phase == TouchPhase::Ended) tapped.push_back(sender->name());
            if (phase == TouchPhase::Cancelled) cancelled.push_back(sender->name());
        });
        return widget;
    }

    RefPtr<Scene> scene;
    float frame = 1 / 60.f;
    std::vector<std::string> events, tapped, cancelled;
    int moves = 0;
};

}  // namespace

TEST_F(ListTest, AFlickScrollsTheListAndOnlyALaterTapHitsARow) {
    ListView* list = showList(50);
    list->setTouchFunction([this](Widget*, TouchPhase phase) {
        if (phase == TouchPhase::Ended) tapped.push_back("list");
    });
    flick({300, 350}, {300, 550});
    EXPECT_THAT(cancelled, ElementsAre("4"));
    EXPECT_THAT(events, ElementsAre("scrolling"));
    run(2);
    EXPECT_THAT(events, ElementsAre("scrolling", "settled"));
    float distance = list->content()->position().y - (800 - 5000);
    EXPECT_GT(distance, 400);
    EXPECT_GT(std::exchange(moves, 0), 30);
    run(1);
    EXPECT_EQ(moves, 0);
    tapped.clear();
    tap({300, 750});
    EXPECT_THAT(tapped, ElementsAre(std::to_string(static_cast<int>((distance + 50) / 100)), "list"));
}

TEST_F(ListTest, ADragThatBeginsOnAButtonScrollsTheListAndTapsNothing) {
    ListView* list = showList(50);
    Widget* button = row("button", {100, 50});
    button->setSwallowingTouches(true);  // as buttons do by default
    button->setAnchor({0, 0});
    list->item(4)->addChild(button);
    tap({50, 325});
    EXPECT_THAT(tapped, ElementsAre("button")) << "the row behind gets no touch";
    flick({50, 325}, {50, 525});
    run(2);
    EXPECT_GT(list->percent(), 5);
    EXPECT_THAT(tapped, ElementsAre("button"));
    EXPECT_THAT(cancelled, ElementsAre("button"));
}

TEST_F(ListTest, ATapMayDriftFurtherInAListThatIsTooShortToScroll) {
    for (auto [rows, drift, isTap] : {std::tuple{3, 35.f, true}, {3, 45.f, false}, {50, 25.f, false}}) {
        tapped.clear();
        showList(rows)->onSelected = [this](ListView*, int) { tapped.push_back("list"); };
        flick({300, 720}, {300, 720 + drift});
        EXPECT_EQ(tapped.size(), isTap ? 2u : 0u) << drift;
    }
}

TEST_F(ListTest, AFingerScrollsWhileAThumbRestsOnTheList) {
    enum { ThumbFirst, ThumbSecond, ThumbSecondAndLifted };
    for (int order : {ThumbFirst, ThumbSecond, ThumbSecondAndLifted}) {
        ListView* list = showList(50);
        if (order == ThumbFirst) feedTouch(1, TouchPhase::Began, {590, 300});
        touch(TouchPhase::Began, {300, 300});
        if (order != ThumbFirst) feedTouch(1, TouchPhase::Began, {590, 300});
        if (order == ThumbSecondAndLifted) feedTouch(1, TouchPhase::Ended, {590, 300});
        drag({300, 300}, {300, 500});
        touch(TouchPhase::Ended, {300, 500});
        feedTouch(1, TouchPhase::Ended, {590, 300});
        run(1);
        EXPECT_GT(list->percent(), 3) << order;
    }
}

TEST_F(ListTest, ASecondThumbScrollsOnWithoutAJumpWhenTheFirstIsLifted) {
    ListView* list = showList(50);
    pressAndDrag({100, 300}, {100, 400});
    feedTouch(1, TouchPhase::Began, {500, 300});
    feedTouch(1, TouchPhase::Moved, {500, 390});
    run(0.3f);
    touch(TouchPhase::Ended, {100, 400});
    const float before = list->content()->position().y;
    feedTouch(1, TouchPhase::Moved, {500, 400});
    run(0.02f);
    EXPECT_NEAR(list->content()->position().y, before + 10, 1);
    feedTouch(1, TouchPhase::Ended, {500, 400});
}

TEST_F(ListTest, AFingerThatMovesASliderInARowDoesNotScrollTheList) {
    ListView* list = showList(50);
    auto* slider = make<Slider>();
    slider->setAnchor({0, 0});
    slider->setSize({200, 50});
    list->item(4)->addChild(slider);
    pressAndDrag({20, 325}, {100, 525});
    EXPECT_EQ(slider->percent(), 50);
    EXPECT_EQ(list->percent(), 0);
}

TEST_F(ListTest, TheMouseWheelScrollsTheListAndTapsNothingInIt) {
    ListView* list = showList(50);
    auto* slider = make<Slider>();
    slider->setAnchor({0, 0});
    slider->setSize({600, 100});
    slider->setPercent(80);
    list->item(4)->addChild(slider);
    Wheel wheel;
    auto turn = [&](float notches) {
        wheel.onTurned(notches, {300, 350});
        for (int i = 0; i < 60; ++i) {
            wheel.moveSimulatedFingers();
            step(frame);
        }
    };
    turn(-1);
    float distance = list->content()->position().y - (800 - 5000);
    EXPECT_NEAR(distance, 100, 15);
    turn(-3);
    turn(3);
    EXPECT_NEAR(list->content()->position().y - (800 - 5000), distance, 20);
    EXPECT_THAT(tapped, ElementsAre());
    EXPECT_THAT(cancelled, ElementsAre());
    EXPECT_EQ(slider->percent(), 80);
}

TEST_F(ListTest, AFlickScrollsEquallyFarAtAnyFrameRate) {
    std::vector<float> percents;
    for (float length : {1 / 60.f, 1 / 30.f, 1 / 120.f}) {
        frame = length;
        ListView* list = showList(50);
        flick({300, 350}, {300, 550});
        run(2);
        percents.push_back(list->percent());
        list->removeFromParent();
    }
    EXPECT_NEAR(percents[1], percents[0], 0.5f);
    EXPECT_NEAR(percents[2], percents[0], 0.5f);
}

TEST_F(ListTest, AListReportsItsEndAndBouncesBackWhenDraggedBeyond) {
    ListView* list = showList(12);
    flick({300, 100}, {300, 400}, 0.1f);
    run(3);
    EXPECT_THAT(events, ElementsAre("scrolling", "end", "settled"));
    EXPECT_EQ(list->percent(), 100);
    events.clear();
    pressAndDrag({300, 700}, {300, 750});
    EXPECT_GT(list->percent(), 100);
    touch(TouchPhase::Ended, {300, 750});
    run(1);
    EXPECT_EQ(list->percent(), 100);
    EXPECT_THAT(events, ElementsAre("scrolling", "settled"));
    events.clear();
    list->setBouncing(false);
    pressAndDrag({300, 100}, {300, 750});
    EXPECT_EQ(list->percent(), 100);
}

TEST_F(ListTest, AnAnimatedScrollReportsThatItSettlesAndAJumpDoesNot) {
    ListView* list = showList(50);
    moves = 0;
    list->jumpToItem(10);
    EXPECT_EQ(list->content()->position().y, 800 - 5000 + 1000);
    list->jumpTo(100);
    EXPECT_EQ(moves, 2);
    run(1);
    EXPECT_TRUE(events.empty());
    list->scrollTo(0, 0.5f);
    run(0.45f);
    EXPECT_TRUE(events.empty());
    run(0.1f);
    EXPECT_EQ(list->percent(), 0);
    EXPECT_THAT(events, ElementsAre("start", "settled"));
    list->content()->run(moveTo(0.25f, {0, 0}));
    moves = 0;
    run(0.5f);
    EXPECT_GT(moves, 10);
    EXPECT_EQ(list->percent(), 100);
}

TEST_F(ListTest, AMoveAcrossTheScrollingDirectionStillTapsTheRow) {
    showList(50);
    flick({300, 350}, {400, 375});
    EXPECT_THAT(tapped, ElementsAre("4"));
    EXPECT_TRUE(events.empty());
}

TEST_F(ListTest, AFingerThatStopsAFastListTapsNothing) {
    showList(50);
    flick({300, 250}, {300, 550});
    run(0.1f);
    cancelled.clear();
    tap({300, 350});
    EXPECT_TRUE(tapped.empty());
    EXPECT_EQ(cancelled.size(), 1u);
    run(0.1f);
    EXPECT_THAT(events, ElementsAre("scrolling", "settled"));
    tap({300, 350});
    EXPECT_EQ(tapped.size(), 1u);
}

TEST_F(ListTest, AFingerThatStopsAFastListMovesNoSlider) {
    ListView* list = showList(50);
    std::vector<Slider*> sliders;
    for (int i = 0; i < list->count(); ++i) {
        sliders.push_back(make<Slider>());
        sliders.back()->setAnchor({0, 0});
        sliders.back()->setSize({200, 100});
        sliders.back()->setPercent(80);
        list->item(i)->addChild(sliders.back());
    }
    flick({300, 250}, {300, 550});
    run(0.1f);
    tap({20, 350});
    for (Slider* slider : sliders) EXPECT_EQ(slider->percent(), 80);
    run(0.1f);
    tap({20, 350});
    EXPECT_EQ(std::ranges::count(sliders, 10, &Slider::percent), 1);
}

TEST_F(ListTest, PagesSettleAlsoWhenTouchesAreDisabledDuringADrag) {
    auto* pages = show<PageView>();
    for (const char* name : {"a", "b", "c"}) pages->append(row(name, {600, 800}));
    pressAndDrag({500, 400}, {150, 400}, 0.4f);
    pages->setTouchEnabled(false);
    touch(TouchPhase::Ended, {150, 400});
    run(1);
    EXPECT_EQ(pages->currentPage(), 1);
    EXPECT_EQ(pages->percent(), 50);
    EXPECT_EQ(events.back(), "settled");
    pages->setTouchEnabled(true);
    flick({500, 400}, {300, 400});
    run(1);
    EXPECT_EQ(pages->currentPage(), 2);
}

TEST_F(ListTest, ItemsThatGrowBeforeTheListIsShownArePlacedAtOnce) {
    auto* list = make<ListView>();
    list->setSize({600, 800});
    auto* item = row("a", {600, 0});
    list->append(item);
    item->setSize({600, 300});
    scene->addChild(list);
    EXPECT_EQ(item->boundingBox().top(), 800);
}

TEST_F(ListTest, ItemsKeepTheirOrderAndMoveUpWhenOneShrinks) {
    ListView* list = showList(0);
    list->setSpacing(10);
    auto names = [&] {
        std::string names;
        for (int i = 0; i < list->count(); ++i) names += list->item(i)->name();
        return names;
    };
    for (const char* name : {"a", "b", "c", "d"}) list->addChild(row(name, {600, 300}));
    list->insert(row("x", {600, 300}), 0);
    list->insert(row("y", {600, 300}), 3);
    list->insert(row("z", {600, 300}), 99);
    EXPECT_EQ(names(), "xabycdz");
    list->child("x")->removeFromParent();
    list->removeItem(0);
    list->removeItem(7);
    list->append(row("e", {600, 300}));
    EXPECT_EQ(names(), "bycdze");
    EXPECT_EQ(list->indexOf(list->child("c")), 2);
    EXPECT_EQ(list->innerSize().height, 6 * 300 + 5 * 10);

    list->child("b")->setSize({600, 100});
    step(frame);
    EXPECT_EQ(list->innerSize().height, 6 * 300 + 5 * 10 - 200);
    Rect first = list->child("b")->boundingBox(), second = list->child("y")->boundingBox();
    EXPECT_EQ(first.top(), list->innerSize().height);
    EXPECT_EQ(second.top(), first.y - 10);

    int selected = -1;
    list->onSelected = [&](ListView*, int index) { selected = index; };
    tap({300, 650});
    EXPECT_EQ(selected, 1);
    list->removeAllItems();
    EXPECT_EQ(list->count(), 0);
    EXPECT_EQ(list->innerSize(), list->size());
}

TEST_F(ListTest, AFlickTurnsOnePageAndASmallDragNone) {
    auto* pages = show<PageView>();
    EXPECT_EQ(pages->currentPage(), -1);
    for (const char* name : {"a", "b", "c"}) pages->append(row(name, {600, 800}));
    int shown = -1;
    pages->onScroll = [&](ScrollView*, ScrollEvent event) {
        if (event == ScrollEvent::Settled) shown = pages->currentPage();
    };
    struct {
        Vec2 to;
        float seconds;
        int page;
    } const cases[] = {{{350, 400}, 0.1f, 1},
                       {{500, 400}, 0.3f, 1},
                       {{100, 400}, 0.1f, 2},
                       {{100, 400}, 0.1f, 2},
                       {{590, 400}, 0.1f, 1}};
    for (auto& [to, seconds, page] : cases) {
        Vec2 from{to.x > 550 ? 100.f : 550.f, 400};
        pressAndDrag(from, to, seconds);
        if (seconds > 0.2f) run(0.3f);  // the finger rests before it is lifted: no flick
        touch(TouchPhase::Ended, to);
        run(1);
        EXPECT_EQ(shown, page);
        EXPECT_EQ(pages->percent(), static_cast<float>(page) * 50);
    }
    pages->scrollToPage(2);
    run(0.1f);
    EXPECT_EQ(pages->currentPage(), 2);
    run(1);
    pages->removeItem(2);
    EXPECT_EQ(pages->currentPage(), 1);
    EXPECT_EQ(pages->percent(), 100);
}

// Only three of the five pages exist at a time. When the player turns to the first or the last of them, one is added on
// that side, and one removed on the other.
TEST_F(ListTest, ThreePagesCanShowAnEndlessRing) {
    auto* pages = show<PageView>();
    auto page = [&](int number) {
        Widget* widget = row(std::to_string(number), {600, 800});
        widget->setTag((number + 5) % 5);
        return widget;
    };
    for (int number : {-1, 0, 1}) pages->append(page(number));
    pages->jumpToPage(1);
    auto turn = [&] {
        int current = pages->currentPage(), tag = pages->item(current)->tag();
        if (current == 1) return;
        pages->removeItem(2 - current);
        pages->insert(page(tag + current - 1), current);
        pages->jumpToPage(1);
    };
    pages->onScroll = [&](ScrollView*, ScrollEvent event) {
        if (event == ScrollEvent::ReachedStart || event == ScrollEvent::ReachedEnd) scheduleOnce(pages, "turn", turn);
    };
    for (int expected : {1, 2, 3, 4, 0, 1}) {
        flick({500, 400}, {300, 400});
        run(0.5f);
        EXPECT_EQ(pages->item(pages->currentPage())->tag(), expected);
        EXPECT_EQ(pages->currentPage(), 1);
    }
    for (int expected : {0, 4, 3}) {
        flick({300, 400}, {500, 400});
        run(0.5f);
        EXPECT_EQ(pages->item(pages->currentPage())->tag(), expected);
    }
}

TEST_F(ListTest, InAListWithinAPageTheFirstDirectionDecidesWhichOfThemMoves) {
    auto* pages = show<PageView>();
    std::vector<ListView*> lists;
    for (int i = 0; i < 2; ++i) {
        auto* list = lists.emplace_back(make<ListView>());
        list->setSize({600, 800});
        for (int j = 0; j < 20; ++j) list->append(row(std::to_string(j), {600, 100}));
        pages->append(list);
    }
    pressAndDrag({300, 350}, {310, 450});
    drag({310, 450}, {100, 450});
    touch(TouchPhase::Ended, {100, 450});
    run(2);
    EXPECT_GT(lists[0]->percent(), 0);
    EXPECT_EQ(pages->percent(), 0);
    float percent = lists[0]->percent();
    flick({500, 350}, {300, 370});
    run(2);
    EXPECT_EQ(lists[0]->percent(), percent);
    EXPECT_EQ(pages->currentPage(), 1);
}

namespace {

class TableTest : public ListTest {
protected:
    TableTest() : table(show<TableView>()) {
        table->cellCount = [this] { return rows; };
        table->cellSize = [](int index) { return Size{600, index % 2 ? 200.f : 100.f}; };
        table->cellAt = [this](int index) {
            Node* cell = table->reusableCell();
            if (!cell) {
                ++built;
                cell = make<Node>();
                cell->addChild(row("", {100, 50}), 0, "button");
            }
            cell->setTag(index);
            cell->child("button")->setName("button");
            cell->child("button")->setPosition({300, 50});
            cell->child("button")->setTag(index);
            filled.push_back(index);
            return cell;
        };
        table->onTapped = [this](Node*, int index) { chosen.push_back(index); };
        table->reload();
    }

    TableView* table;
    int rows = 1000, built = 0;
    std::vector<int> filled, chosen;
};

}  // namespace

TEST_F(TableTest, OnlyTheRowsOnTheScreenHaveCells) {
    EXPECT_THAT(filled, ElementsAre(0, 1, 2, 3, 4, 5));
    EXPECT_EQ(table->innerSize().height, 150000);
    EXPECT_EQ(table->cell(3)->boundingBox(), (Rect{0, 150000 - 600, 600, 200}));
    EXPECT_EQ(table->cell(6), nullptr);
    table->jumpToCell(500);
    EXPECT_EQ(table->cell(0), nullptr);
    EXPECT_EQ(table->cell(500)->tag(), 500);
    EXPECT_EQ(table->content()->children().size(), 6u);
    for (int i = 0; i < 20; ++i) flick({300, 250}, {300, 550});
    run(2);
    EXPECT_GT(filled.size(), 50u);
    EXPECT_LE(built, 8);
}

TEST_F(TableTest, ATapOnAButtonAlsoTapsItsRow) {
    tap({300, 550});  // the button of row 1
    EXPECT_EQ(tapped.size(), 1u);
    tap({100, 550});
    EXPECT_EQ(tapped.size(), 1u);
    EXPECT_THAT(chosen, ElementsAre(1, 1));
    flick({300, 250}, {300, 550});
    run(2);
    EXPECT_EQ(chosen.size(), 2u);
    EXPECT_EQ(tapped.size(), 1u);
}

TEST_F(TableTest, RefreshFillsOneCellAgainAndReloadAll) {
    Node* cell = table->cell(2);
    filled.clear();
    table->refreshRow(2);
    table->refreshRow(900);
    EXPECT_THAT(filled, ElementsAre(2));
    EXPECT_EQ(table->cell(2), cell);
    table->jumpTo(100);
    rows = 3;
    table->reload();
    EXPECT_EQ(table->percent(), 0);
    EXPECT_EQ(table->content()->children().size(), 3u);
    EXPECT_EQ(table->cell(0)->boundingBox().top(), 800);
    rows = 0;
    table->reload();
    EXPECT_EQ(table->content()->children().size(), 0u);
    tap({300, 700});
    EXPECT_TRUE(chosen.empty());
}
