#pragma once
#include "engine/io/Http.h"

// Sends the game's HTTP requests. `answer` is called once, on the main thread, also when the request has failed.
namespace ApiCenter {

enum class ContentType { Form = 0, Json = 1 };
using Answer = std::function<void(engine::HttpRequest&, const engine::HttpResponse&)>;

// A `connectTimeout` above 0, in seconds, also applies to all later requests.
engine::HttpRequest* getData(const std::string& url, Answer answer, int connectTimeout = 0,
                             std::vector<std::string> headers = {});
// An empty body is sent without a content type.
engine::HttpRequest* postData(ContentType type, const std::string& url, const std::string& body, Answer answer,
                              int connectTimeout = 0);

}  // namespace ApiCenter
