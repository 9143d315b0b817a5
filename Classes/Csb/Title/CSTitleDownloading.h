#pragma once
#include "Module/UI/BaseCsb.h"

namespace engine {
class LoadingBar;
class Text;
}  // namespace engine

// Covers the title while the resource packs are downloaded, and shows the progress. A film may play meanwhile, and
// would hide the progress. So during the film the device draws a progress bar of its own over it.
class CSTitleDownloading : public BaseCsb {
public:
    CSTitleDownloading();
    ~CSTitleDownloading() override;
    bool init() override;
    void setBehindFilm(bool isBehindFilm);  // true when a film begins to hide this view, false when it has ended
    void updateDownloadProgression(float percent);
    void finishUnzipping();  // shows 100 %; call this when all files are ready

private:
    void showProgression(int percent);

    bool _isBehindFilm = false;
    engine::LoadingBar* _bar = nullptr;
    engine::Text* _text = nullptr;
};
