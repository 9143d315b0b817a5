#include "engine/engine.h"
#include "engine/media/FilmWriter.h"
#include <cstdio>

using namespace engine;

// Films layouts, one shot after the other: each plays its animation "play", and meanwhile "loop" again and again.
int main(int count, char** arguments) {
    if (count < 3) {
        std::puts("Usage: film OUT.mp4 SHOT.csb...");
        return 1;
    }
    setAssetPath(ASSETS);
    setSearchPaths({"", "csb"});
    constexpr int rate = 20, step = 60 / rate;
    FilmWriter film(arguments[1], viewSize(), rate);
    RefPtr<RenderTarget> picture = make<RenderTarget>(viewSize());
    for (int i = 2; i < count; ++i) {
        RefPtr<Node> shot = loadLayout(arguments[i]);
        if (!shot) return 1;
        RefPtr<Timeline> play = loadTimeline(arguments[i]), loop = loadTimeline(arguments[i]);
        auto frames = play->range("play"), again = loop->range("loop");
        if (!frames || !again) {
            std::fprintf(stderr, "%s lacks \"play\" or \"loop\"\n", arguments[i]);
            return 1;
        }
        shot->run(play);
        shot->run(loop);
        for (int frame = 0; frame < frames->last - frames->first; frame += step) {
            play->jumpToFrame(frames->first + frame);
            loop->jumpToFrame(again->first + frame % (again->last - again->first));
            picture->clear({0, 0, 0});
            picture->draw(shot);
            film.addPicture(picture->pixels());
        }
        drainReleasePool();
    }
    return film.finish() ? 0 : 1;
}
