#pragma once
#include <string>
#include <utility>
#include <vector>

namespace Lanholm {

struct HttpRequest {
    std::string url;
    std::vector<std::pair<std::string, std::string>> headers;
    std::string body; // empty: GET, else POST
};

struct HttpAnswer {
    std::string body;
    int status = 0; // 0: there was no answer
    int error = 0;  // 0: the transfer itself went well
    std::string message;
};

}
