#pragma once
#include "engine/base/Log.h"
#include "engine/platform/System.h"

// For links from the master data. Refuses all but web pages, as a link could start another app.
inline void openWebPage(const std::string& link) {
    const bool isWebPage = link.starts_with("http://") || link.starts_with("https://");
    if (isWebPage)
        engine::openUrl(link);
    else
        engine::logWarning("This is no web page: %s", link.c_str());
}
