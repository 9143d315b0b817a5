#pragma once
#include "engine/io/Http.h"

// Builds the game's HTTP requests. Checking and reading the answer is the caller's, which gets it once, on the main
// thread.
namespace ApiCenter {

enum class ContentType { Form = 0, Json = 1 };
using Answer = std::function<void(engine::HttpRequest&, const engine::HttpResponse&)>;

// A connect time-out above 0 holds for all later requests too. What is returned may be kept, to replace its answer.
engine::HttpRequest* getData(const std::string& url, Answer answer, int connectTimeout = 0,
                             std::vector<std::string> headers = {});
// An empty body is sent without a content type.
engine::HttpRequest* postData(ContentType type, const std::string& url, const std::string& body, Answer answer,
                              int connectTimeout = 0);

}  // namespace ApiCenter
