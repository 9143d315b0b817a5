#pragma once
#include "Module/UI/BaseCsb.h"

namespace engine {
class LoadingBar;
class Text;
}  // namespace engine

// Covers the title while the resource packs are downloaded, and shows the progress. During the opening film, which
// would hide it, the Java side shows the progress.
class CSTitleDownloading : public BaseCsb {
public:
    CSTitleDownloading();
    ~CSTitleDownloading() override;
    bool init() override;
    void setFilmPlaying(bool isFilmPlaying);
    void updateDownloadProgression(float percent);
    void finishUnzipping();  // call this when all files are ready

private:
    void showProgression(int percent);

    bool _isFilmPlaying = false;
    engine::LoadingBar* _bar = nullptr;
    engine::Text* _text = nullptr;
};
