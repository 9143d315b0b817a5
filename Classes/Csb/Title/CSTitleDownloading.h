#pragma once
#include "Module/UI/BaseCsb.h"

namespace engine {
class LoadingBar;
class Text;
}  // namespace engine

// Covers the title while the resource packs are downloaded, and shows the progress. A film that plays meanwhile would
// hide this, so the device's own progress bar is shown during the film.
class CSTitleDownloading : public BaseCsb {
public:
    CSTitleDownloading();
    ~CSTitleDownloading() override;
    bool init() override;
    void setBehindFilm(bool isBehindFilm);
    void updateDownloadProgression(float percent);
    void finishUnzipping();  // call this at the very end: shows 100 %

private:
    void showProgression(int percent);

    bool _isBehindFilm = false;
    engine::LoadingBar* _bar = nullptr;
    engine::Text* _text = nullptr;
};
