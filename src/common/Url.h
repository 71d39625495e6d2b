#pragma once
#include <map>
#include <string>
#include <string_view>

namespace common {

// Letters and digits stay, a blank becomes "+", a line break "%0D%0A", all else %XX.
std::string urlEncode(std::string_view text);
// Undoes urlEncode; a broken escape stays as it is.
std::string urlDecode(std::string_view text);

// Parses and decodes "name=value&name=value". The last duplicate wins.
std::map<std::string, std::string, std::less<>> readQuery(std::string_view query);

}
