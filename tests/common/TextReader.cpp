/*
 * Checks how a line is cut into words, and that reading goes on after a bad line, with each error
 * handed to a callback.
 */
#include "common/TextReader.h"

#include <gtest/gtest.h>

using namespace common;
using Texts = std::vector<std::string>;

TEST(TextReader, SplitsWords) {
    // Between words a # starts a comment only if it stands alone, so colours like #fffaf0 stay
    // words.
    const std::pair<const char*, Texts> CASES[] = {
        {" a\tb  # c", {"a", "b"}},
        {"f#4 #fffaf0 #", {"f#4", "#fffaf0"}},
        {R"("a # b" "" "say \"hi\"\n\\" x)", {"a # b", "", "say \"hi\"\n\\", "x"}},
        {"a|[b c]", {"a", "|", "[", "b", "c", "]"}},
    };
    for (const auto& [line, expected] : CASES) EXPECT_EQ(Words(line, "|[]").rest(), expected) << line;
}

TEST(TextReader, GoesOnAfterAnErrorAndNamesItsLine) {
    Texts seen;
    const auto read = [&](const TextLine& line) {
        seen.push_back((line.indented ? ">" : "") + std::to_string(Words(line.text).integer()));
    };
    // Blank lines and comments aren't delivered but are counted, so 2x is on the fourth. One error
    // makes the result false, though the rest is still read.
    EXPECT_FALSE(
        readLines("1\r\n\r\n  #note\n2x\n\"3\\\n\t4", "f", read, [&](const auto& e) { seen.push_back(e); }));
    EXPECT_EQ(seen, (Texts{"1", "f:4: \"2x\" is no number", "f:5: a quote is not closed", ">4"}));
}
