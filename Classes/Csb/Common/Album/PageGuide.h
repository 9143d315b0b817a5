#pragma once
#include "Module/UI/SimpleCsb.h"

// Shows which page is open: by a row of up to eight dots, or a text such as "12/36". A single page shows nothing.
class PageGuide : public engine::Node {
public:
    void setPageGuide(int currentPage, int pageCount);
    void setDotStatus(int currentPage);

private:
    void clear();
    void createDots(int count);
    void showPageNumbers(int currentPage, int pageCount);

    std::vector<SimpleCsb*> _dots;
};
