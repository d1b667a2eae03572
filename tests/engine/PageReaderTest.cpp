#include "engine/widget/PageReader.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// "KIND text>link" for each piece.
std::string outline(const std::string& page) {
    std::string result;
    for (const PagePiece& piece : readPage(page)) {
        result += "pHhl#"[piece.kind] + piece.text;
        if (!piece.link.empty()) result += ">" + piece.link;
        result += "|";
    }
    return result;
}

}  // namespace

TEST(PageReader, TakesWhatItKnowsOutOfWhateverPage) {
    const struct {
        const char *page, *pieces;
    } cases[] = {
        {"<!doctype html><title>unseen</title><style>p{}</style><h1>공지</h1><p>점검\n  안내 &lt;1&gt;<h2>더</h2>",
         "H공지|p점검 안내 <1>|h더|"},
        {"<ul><li>하나<li>둘</ul>셋<br>넷", "l하나|l둘|p셋\n넷|"},
        {"<a class=b href=\"x?a=1\">가<p>나</a>다", "p가>x?a=1|p나>x?a=1|p다|"},
        {"<img src='a.png' width=600 height=\"172\"><img src=b.png>끝", "#a.png|p끝|"},
        {"<img src='a.png' width=nan height=1><img src='a.png' width=-5 height=1e30>", ""},
        {"열린 <a href='x", "p열린|"},
        {"<", ""},
        {"a<!-- > <p>b", "pa|"},
        {"<script>alert('<p>')", ""},
    };
    for (const auto& c : cases) EXPECT_EQ(outline(c.page), c.pieces) << c.page;
}

TEST(PageReader, EndsLongPages) {
    std::string page;
    for (int i = 0; i < 100000; ++i) page += "<p>x<img src=a width=1 height=1>";
    EXPECT_LE(readPage(page).size(), 501u);
    EXPECT_LE(readPage(std::string(10000000, 'x')).at(0).text.size(), 100000u);
}
