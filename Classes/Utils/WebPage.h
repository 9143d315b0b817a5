#pragma once
#include "engine/base/Log.h"
#include "engine/platform/System.h"

// Opens a link from the master data, but only in the browser, never in another app.
inline void openWebPage(const std::string& link) {
    if (link.starts_with("http://") || link.starts_with("https://"))
        engine::openUrl(link);
    else
        engine::logWarning("This is no web page: %s", link.c_str());
}
