#include "Csb/Common/Album/PageGuide.h"
#include "engine/ui/Text.h"

using namespace engine;

void PageGuide::setPageGuide(int currentPage, int pageCount) {
    constexpr int maxDots = 8;  // so many fit between the buttons that turn the page
    if (pageCount < 2) {
        clear();
    } else if (pageCount > maxDots) {
        showPageNumbers(currentPage, pageCount);
    } else {
        const bool hasDotForEachPage = static_cast<int>(_dots.size()) == pageCount;
        if (!hasDotForEachPage) createDots(pageCount);
        setDotStatus(currentPage);
    }
}

void PageGuide::clear() {
    removeAllChildren();
    _dots.clear();
    setSize({});
}

// Sets the node's width, so that its owner can centre it.
void PageGuide::createDots(int count) {
    constexpr float dotSize = 10, distance = 20;
    clear();
    setSize({distance * static_cast<float>(count - 1) + dotSize, dotSize});
    for (int i = 0; i < count; ++i) {
        auto* dot = make<SimpleCsb>("album_page.csb");
        dot->setX(distance * static_cast<float>(i));
        addChild(dot);
        _dots.push_back(dot);
    }
}

void PageGuide::showPageNumbers(int currentPage, int pageCount) {
    clear();
    auto* numbers = make<SimpleCsb>("album_pages.csb");
    need<Text>(numbers->getCsb(), "pages")->setText(std::to_string(currentPage + 1) + "/" + std::to_string(pageCount));
    addChild(numbers);
}

void PageGuide::setDotStatus(int currentPage) {
    for (int page = 0; page < static_cast<int>(_dots.size()); ++page)
        _dots[page]->gotoEndFrameAndPause(page == currentPage ? "on" : "off");
}
