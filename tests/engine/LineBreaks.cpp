#include "engine/LineBreaks.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(LineBreaks, AreWhereAReaderPauses) {
    struct {
        const char* text;
        float width; // in letters
        std::vector<size_t> lines;
    } const CASES[] = {
        {"おうちが足りなくて、みんなごきげんななめ。",
         17,
         {10, 11}},                                           // after the comma, though more would fit
        {"この牧場は、あと7日でなくなります。", 17, {6, 12}}, // nothing left over for a line of its own
        {"ある日、道をまちがえた女の子がやってきました。名前はラーナ。",
         28,
         {23, 7}},                                            // rather uneven than in a word
        {"「やった！」「すごい！」", 6.5f, {6, 6}},           // no bracket is torn off
        {"いちごジャムの季節よ！ ……ちょっと。", 14, {11, 7}}, // dots stay with the sentence they begin
        {"さびしいかの。……なに、", 9, {7, 5}},
        {"今日はイベント期間です！", 8, {7, 5}},
        {"しゅくふくのまほう", 8, {6, 3}},         // の stays with its word
        {"ブルーベリータルトのレシピ", 8, {6, 7}}, // between two loanwords
        {"ももとなかよし\n\nまたね", 20, {7, 0, 3}},
        {"Take good care of them", 6, {4, 9, 7}},
        {"ああああああ", 2, {2, 2, 2}},
        {"", 5, {0}},
    };
    RasterCache cache;
    Typeface typeface(cache);
    for (const auto& [text, width, expected] : CASES) {
        std::vector<size_t> lengths;
        for (const auto& line : breakLines(typeface, text, 10, width * 10)) {
            lengths.push_back(line.letters.size());
            EXPECT_LE(line.width, width * 10 + 0.1f) << text;
        }
        EXPECT_EQ(lengths, expected) << text;
    }
}

TEST(Typeface, HasTheLettersOfAllFourLanguages) {
    RasterCache cache;
    Typeface typeface(cache);
    for (const char32_t letter : {U'a', U'羊', U'양', U'们'})
        EXPECT_NE(typeface.glyph(letter, {216, 216, 0}), nullptr) << uint32_t(letter);
}
