#pragma once
#include "Module/UI/SimpleCsb.h"

// Shows which page of a view is open: by a row of dots of which one is lit or, when there are more than eight pages, by
// a text such as "12/36". It is empty when there is only one page.
class PageGuide : public engine::Node {
public:
    void setPageGuide(int currentPage, int pageCount);
    void setDotStatus(int currentPage);

private:
    void createDots(std::size_t count);
    void showNumbers(int currentPage, int pageCount);

    std::vector<SimpleCsb*> _dots;
};
