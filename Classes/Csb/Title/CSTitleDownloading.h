#pragma once
#include "Module/UI/BaseCsb.h"

namespace engine {
class LoadingBar;
class Text;
}  // namespace engine

// Covers the title while the resource packs are downloaded, and shows the progress. The opening film may play
// meanwhile, and would hide the progress. So during the film, the Java side of the app shows the progress in front of
// the film.
class CSTitleDownloading : public BaseCsb {
public:
    CSTitleDownloading();
    ~CSTitleDownloading() override;
    bool init() override;
    void setFilmPlaying(bool isFilmPlaying);  // call this when the film that hides this view begins or ends
    void updateDownloadProgression(float percent);
    void finishUnzipping();  // call this when all files are ready

private:
    void showProgression(int percent);

    bool _isFilmPlaying = false;
    engine::LoadingBar* _bar = nullptr;
    engine::Text* _text = nullptr;
};
