#pragma once
#include "engine/base/Log.h"
#include "engine/platform/System.h"

// For links that come with the master data: they lead to the browser, and to no other app.
inline void openWebPage(const std::string& link) {
    if (link.starts_with("http://") || link.starts_with("https://"))
        engine::openUrl(link);
    else
        engine::logWarning("This is no web page: %s", link.c_str());
}
