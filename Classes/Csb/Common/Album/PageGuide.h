#pragma once
#include "Module/UI/SimpleCsb.h"

// Tells which page of a view is shown: a row of dots of which one is lit or, for more than eight pages, "12/36". A
// single page needs neither.
class PageGuide : public engine::Node {
public:
    void setPageGuide(int currentPage, int pageCount);
    void setDotStatus(int currentPage);

private:
    void showNumbers(int currentPage, int pageCount);

    std::vector<SimpleCsb*> _dots;
};
