#pragma once
#include "Module/UI/SimpleCsb.h"

// Shows which page of a view is open. Up to eight pages have a row of dots, one of which is lit. For more pages, there
// is a text such as "12/36" instead. For a single page, nothing is shown.
class PageGuide : public engine::Node {
public:
    void setPageGuide(int currentPage, int pageCount);
    void setDotStatus(int currentPage);

private:
    void clear();
    void createDots(int count);
    void showPageNumbers(int currentPage, int pageCount);

    std::vector<SimpleCsb*> _dots;  // empty while the text is shown
};
