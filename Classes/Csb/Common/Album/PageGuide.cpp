#include "Csb/Common/Album/PageGuide.h"
#include "engine/ui/Text.h"

using namespace engine;

void PageGuide::setPageGuide(int currentPage, int pageCount) {
    constexpr int mostDots = 8;  // more would run under the buttons beside them
    constexpr float dotSize = 10, distance = 20;
    if (pageCount > mostDots) return showNumbers(currentPage, pageCount);
    std::size_t wanted = pageCount < 2 ? 0 : pageCount;
    if (_dots.size() != wanted) {
        removeAllChildren();
        _dots.clear();
        while (_dots.size() < wanted) {
            auto* dot = make<SimpleCsb>("album_page.csb");
            dot->setX(distance * static_cast<float>(_dots.size()));
            addChild(dot);
            _dots.push_back(dot);
        }
        setSize(wanted ? Size{_dots.back()->position().x + dotSize, dotSize} : Size{});
    }
    setDotStatus(currentPage);
}

void PageGuide::showNumbers(int currentPage, int pageCount) {
    removeAllChildren();
    _dots.clear();
    auto* numbers = make<SimpleCsb>("album_pages.csb");
    need<Text>(numbers->getCsb(), "pages")->setText(std::to_string(currentPage + 1) + "/" + std::to_string(pageCount));
    addChild(numbers);
    setSize({});  // else the owner, which centres this node by its size, would move the centred text aside
}

void PageGuide::setDotStatus(int currentPage) {
    for (int page = 0; page < static_cast<int>(_dots.size()); ++page)
        _dots[page]->gotoEndFrameAndPause(page == currentPage ? "on" : "off");
}
