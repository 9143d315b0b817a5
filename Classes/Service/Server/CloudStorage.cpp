#include "Service/Server/CloudStorage.h"
#include "Native/AWSNativeBridge.h"
#include "engine/base/Frame.h"
#include <deque>
#include <regex>

using namespace NativeExt;

namespace {

using Answer = std::function<void(std::int64_t)>;
struct Request {
    std::function<void(Answer)> begin;
    Answer done;
};
std::deque<Request> waiting;
bool isBusy = false;
unsigned answered = 0;

void beginNext() {
    if (isBusy || waiting.empty()) return;
    isBusy = true;
    auto answer = [request = answered, done = waiting.front().done](std::int64_t result) {
        if (request != answered) return;  // this request was already answered or timed out
        ++answered;
        isBusy = false;
        done(result);
        beginNext();
    };
    constexpr double patience = 60;
    engine::postAfter(patience, [answer] { answer(0); });
    auto begin = std::move(waiting.front().begin);
    waiting.pop_front();
    begin(answer);
}

void add(Request request) {
    waiting.push_back(std::move(request));
    beginNext();
}

}  // namespace

bool CloudStorage::isFileName(const std::string& name) {
    static const std::regex safe("[A-Za-z0-9_-]{1,64}");
    return std::regex_match(name, safe);
}

void CloudStorage::upload(const std::string& folder, const std::string& name, const engine::Bytes& content,
                          std::function<void(bool)> done) {
    const std::string copy = engine::writablePath() + "upload.db";
    auto begin = [=](Answer answer) {
        AWSNativeBridge::setAwsCallBack([answer](int error) { answer(error == 0); });
        if (isFileName(name) && !content.empty() && engine::writeFile(copy, content))
            AWSNativeBridge::uploadToS3(folder, name + ".db", copy);
        else
            engine::post([answer] { answer(false); });
    };
    add({begin, [=](std::int64_t succeeded) {
             engine::removeFile(copy);
             done(succeeded);
         }});
}

void CloudStorage::askWhenStored(const std::string& folder, const std::string& name,
                                 std::function<void(std::int64_t)> done) {
    auto begin = [=](Answer answer) {
        AWSNativeBridge::setAwsValidateCallBack([answer](bool found, std::int64_t time) { answer(found ? time : 0); });
        if (isFileName(name))
            AWSNativeBridge::validateS3(folder, name + ".db");
        else
            engine::post([answer] { answer(0); });
    };
    add({begin, std::move(done)});
}
