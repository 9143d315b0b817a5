#include "Csb/Common/Album/PageGuide.h"

using namespace engine;

void PageGuide::setPageGuide(int currentPage, int pageCount) {
    constexpr float dotSize = 10, distance = 20;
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

void PageGuide::setDotStatus(int currentPage) {
    for (int page = 0; page < static_cast<int>(_dots.size()); ++page)
        _dots[page]->gotoEndFrameAndPause(page == currentPage ? "on" : "off");
}
