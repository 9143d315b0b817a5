#pragma once
#include "engine/base/Log.h"
#include "engine/platform/System.h"

// Opens a link from the master data in the browser. Other links, which could start another app, are refused.
inline void openWebPage(const std::string& link) {
    const bool isWebPage = link.starts_with("http://") || link.starts_with("https://");
    if (isWebPage)
        engine::openUrl(link);
    else
        engine::logWarning("This is no web page: %s", link.c_str());
}
