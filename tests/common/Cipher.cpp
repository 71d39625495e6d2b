/*
 * Sends texts through cipher, compression and URL escapes and back. For the first two, damaged
 * input must give no value instead of a wrong text; the URL decoder leaves broken escapes as they
 * are.
 */
#include "common/Cipher.h"

#include "common/Compression.h"
#include "common/Url.h"

using namespace common;

namespace {

TEST(Cipher, GivesBackEveryTextButNoDamagedOne) {
    const CipherKeys keys = CipherKeys::random();
    std::string text;
    // The text grows from empty to 69 bytes inside the loop. As 37 is odd, no byte comes twice,
    // and zero and values above 127 are among them.
    for (int length = 0; length < 70; ++length, text += static_cast<char>(length * 37)) {
        for (const Cipher& cipher : {keys.requestCipher(), keys.fieldCipher()}) {
            const std::string hidden = cipher.encrypt(text);
            ASSERT_EQ(cipher.decrypt(hidden), text);
            for (std::size_t i = 0; i < hidden.size(); ++i) {
                std::string damaged = hidden;
                // Changes the character whatever it was: an A becomes Q, anything else A.
                damaged[i] = damaged[i] == 'A' ? 'Q' : 'A';
                ASSERT_FALSE(cipher.decrypt(damaged)) << i;
                ASSERT_FALSE(cipher.decrypt(hidden.substr(0, i))) << i;
            }
        }
    }
    // Equal requests must look different each time, equal fields the same, and a field can't be
    // read with other keys.
    EXPECT_NE(keys.requestCipher().encrypt(text), keys.requestCipher().encrypt(text));
    EXPECT_EQ(keys.fieldCipher().encrypt(text), keys.fieldCipher().encrypt(text));
    EXPECT_FALSE(CipherKeys::random().fieldCipher().decrypt(keys.fieldCipher().encrypt(text)));
    for (const char* nonsense : {"", "=", "====", "a b", "ひつじ"})
        EXPECT_FALSE(keys.requestCipher().decrypt(nonsense)) << nonsense;
}

TEST(Compression, GivesBackWhatWasPackedButNothingDamaged) {
    std::string text;
    // The largest square, 19999 * 19999, still fits an int, and the remainders repeat after 977
    // steps, which gives the packer something to save.
    for (int i = 0; i < 20000; ++i) text += std::to_string(i * i % 977);
    const std::string packed = compress(text);
    EXPECT_EQ(decompress(packed), text);
    EXPECT_EQ(decompress(compress("")), "");
    // One byte less than the text needs is already too small a limit.
    EXPECT_FALSE(decompress(packed, text.size() - 1));
    EXPECT_FALSE(decompress(packed.substr(0, packed.size() - 1)));
    std::string damaged = packed;
    damaged[packed.size() / 2] ^= 1;
    EXPECT_FALSE(decompress(damaged));
}

TEST(Url, EscapesTextsAndReadsQueries) {
    const std::string text = "a b\nc-+&=%めぇ";
    // A line break goes out as CR LF, yet comes back as the single \n it was.
    EXPECT_EQ(urlEncode("a b\nc."), "a+b%0D%0Ac%2E");
    EXPECT_EQ(urlDecode(urlEncode(text)), text);
    EXPECT_EQ(urlDecode("100%&%zz%4"), "100%&%zz%4");
    // Empty parts and names without "=" are dropped, the later "a" wins, and only the first "="
    // divides.
    const auto query = readQuery("&a=1&name=" + urlEncode(text) + "&none&empty=&a=2=3");
    EXPECT_EQ(query, (decltype(query){{"a", "2=3"}, {"empty", ""}, {"name", text}}));
}

}
