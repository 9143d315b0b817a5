#pragma once
#include "engine/ui/Panel.h"

namespace engine {

// Stands where a phone shows a web page: it names the page and opens it outside when it is tapped.
class WebPanel : public Panel {
public:
    void load(const std::string& url);
    const std::string& url() const { return _url; }

private:
    std::string _url;
};

}  // namespace engine
