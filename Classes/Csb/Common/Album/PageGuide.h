#pragma once
#include "Module/UI/SimpleCsb.h"

// The row of dots under a paged view; the current page's dot is lit. A single page shows no dots.
class PageGuide : public engine::Node {
public:
    void setPageGuide(int currentPage, int pageCount);
    void setDotStatus(int currentPage);

private:
    std::vector<SimpleCsb*> _dots;
};
