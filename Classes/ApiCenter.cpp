#include "ApiCenter.h"
#include "engine/base/Frame.h"

using namespace engine;

namespace ApiCenter {

// Sends the request after the frame's changes are stored: otherwise the server could know of a change that a killed
// game has lost.
static HttpRequest* sendAfterFrame(HttpRequest* request, Answer answer, int connectTimeout) {
    request->onAnswer = std::move(answer);
    auto sendNow = [request = RefPtr(request), connectTimeout] {
        if (connectTimeout > 0) setConnectTimeout(connectTimeout);  // shared by all requests: later ones keep it
        send(request.get());
    };
    const bool isWithinFrame = runAtFrameEnd(sendNow);
    if (!isWithinFrame) sendNow();  // outside a frame, there are no unsaved changes to wait for
    return request;
}

HttpRequest* getData(const std::string& url, Answer answer, int connectTimeout, std::vector<std::string> headers) {
    auto* request = make<HttpRequest>(url);
    request->headers = std::move(headers);
    return sendAfterFrame(request, std::move(answer), connectTimeout);
}

HttpRequest* postData(ContentType type, const std::string& url, const std::string& body, Answer answer,
                      int connectTimeout) {
    auto* request = make<HttpRequest>(url, HttpRequest::Method::Post);
    if (!body.empty()) {
        const bool isJson = type == ContentType::Json;
        request->headers = {isJson ? "Content-Type: application/json"
                                   : "Content-Type: application/x-www-form-urlencoded"};
        request->body.assign(body.begin(), body.end());
    }
    return sendAfterFrame(request, std::move(answer), connectTimeout);
}

}  // namespace ApiCenter
