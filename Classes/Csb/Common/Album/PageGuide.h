#pragma once
#include "Module/UI/SimpleCsb.h"

// Shows which page of a view is open. Up to eight pages have a row of dots, one of which is lit. For more pages, there
// is a text such as "12/36" instead. For a single page, nothing is shown.
class PageGuide : public engine::Node {
public:
    // Shows a dot for each page or, if there are too many pages for dots, a text such as "12/36".
    void setPageGuide(int currentPage, int pageCount);
    void setDotStatus(int currentPage);  // lights only the dot of this page

private:
    void clear();                                          // removes the dots or the page number
    void createDots(int count);                            // makes a row of dots, none of which is lit yet
    void showPageNumbers(int currentPage, int pageCount);  // shows a text such as "12/36"

    std::vector<SimpleCsb*> _dots;  // one for each page; empty while the text is shown
};
