#pragma once
#include "Module/UI/SimpleCsb.h"

// Shows which page of a view is open: by a row of dots of which one is lit or, when there are more than eight pages, by
// a text such as "12/36". It is empty when there is only one page.
class PageGuide : public engine::Node {
public:
    void setPageGuide(int currentPage, int pageCount);  // shows a dot for each page, or a text such as "12/36"
    void setDotStatus(int currentPage);                 // lights only the dot of this page

private:
    void createDots(std::size_t count);                    // makes a row of dots, none of which is lit yet
    void showPageNumbers(int currentPage, int pageCount);  // shows a text such as "12/36"

    std::vector<SimpleCsb*> _dots;  // one for each page; empty while the text is shown
};
