#pragma once
#include "Module/UI/SimpleCsb.h"

// The dots under what has several pages; the current page's dot is lit. A single page has none.
class PageGuide : public engine::Node {
public:
    void setPageGuide(int currentPage, int pageCount);
    void setDotStatus(int currentPage);

private:
    std::vector<SimpleCsb*> _dots;
};
