/*
 * Cuts a web page into pieces of text and pictures in one pass from front to back, without
 * building a tree. The loop in read hands the current index to a reader for tags, entities or
 * plain letters and goes on at the index it returns. Letters gather in _piece, and beginPiece
 * closes that piece and opens the next. Broken markup is not an error: what has no end runs to the
 * end of the page.
 */
#include "engine/widget/PageReader.h"

#include <algorithm>
#include <cctype>
#include <cstdlib>
#include <utility>

namespace engine {

namespace {

using Kind = PagePiece::Kind;

// More would only cost time and memory.
constexpr size_t MAX_PAGE = 100000, MAX_PIECES = 500, MAX_PICTURES = 10;
constexpr float MAX_SIDE = 10000;

class PageReader {
public:
    explicit PageReader(std::string page) : _page(std::move(page)) {}

    std::vector<PagePiece> read() {
        // Each step returns an index beyond the one it got, so the loop ends on any input.
        for (size_t i = 0; i < _page.size() && _pieces.size() < MAX_PIECES;) {
            if (_page[i] == '<')
                i = readTag(i);
            else if (_page[i] == '&')
                i = readEntity(i);
            else
                add(_page[i++]);
        }
        // Opens a piece that is not used, just to store the last one.
        beginPiece(Kind::TEXT, "");
        return std::move(_pieces);
    }

private:
    // Joins a run of white space into one space and drops it at the start of a piece or line. The
    // cast matters, as isspace is undefined for negative char values.
    void add(char letter) {
        std::string& text = _piece.text;
        if (!std::isspace(uint8_t(letter)))
            text += letter;
        else if (!text.empty() && text.back() != ' ' && text.back() != '\n')
            text += ' ';
    }

    // Takes off spaces before the break and does not add a second one, so "a <br><br>b" becomes
    // "a\nb".
    void breakLine() {
        std::string& text = _piece.text;
        while (!text.empty() && text.back() == ' ') text.pop_back();
        if (!text.empty() && text.back() != '\n') text += '\n';
    }

    // The link is taken by value because callers pass _piece.link, which is moved away with the
    // old piece before the new one is filled.
    void beginPiece(Kind kind, std::string link) {
        // For a blank text the search gives npos, and npos + 1 is 0, so the text becomes empty and
        // the piece is dropped.
        _piece.text.resize(_piece.text.find_last_not_of(" \n") + 1);
        if (!_piece.text.empty()) _pieces.push_back(std::move(_piece));
        _piece = {kind, "", std::move(link), {}};
    }

    size_t skipPast(const std::string& end, size_t from) const {
        const size_t found = _page.find(end, from);
        return found == std::string::npos ? _page.size() : found + end.size();
    }

    size_t readTag(size_t start) {
        // Comments are tested first, as a ">" inside one does not end it.
        if (_page.compare(start, 4, "<!--") == 0) return skipPast("-->", start);
        const size_t end = skipPast(">", start);
        const std::string tag = _page.substr(start, end - start);
        // The search starts at 2 so that the slash of an end tag stays in the name: "</a>" gives
        // "/a" and "<br/>" gives "br".
        std::string name = tag.substr(1, tag.find_first_of(" \t\r\n/>", 2) - 1);
        std::transform(name.begin(), name.end(), name.begin(), [](char c) { return char(std::tolower(uint8_t(c))); });
        for (const char* unseen : {"script", "style", "title"})
            if (name == unseen) return skipPast("</" + name + ">", end);
        // A link starts a piece of plain text even inside a heading: "<h1>News <a
        // href=x>more</a></h1>" gives the heading "News" and the text "more" with link x.
        if (name == "a") beginPiece(Kind::TEXT, attribute(tag, "href"));
        if (name == "/a") beginPiece(Kind::TEXT, "");
        if (name == "img") addPicture(tag);
        const bool isEnd = name[0] == '/';
        static constexpr std::pair<const char*, Kind> BLOCKS[] = {
            {"p", Kind::TEXT},        {"h1", Kind::HEADING}, {"h2", Kind::SUBHEADING}, {"h3", Kind::SUBHEADING},
            {"h4", Kind::SUBHEADING}, {"li", Kind::ITEM},    {"ul", Kind::TEXT},       {"ol", Kind::TEXT},
        };
        // isEnd also serves as the start of the comparison, 1 to step over the slash. The rest
        // must match whole, so "pre" is not taken for "p". The link is carried over, as blocks may
        // stand inside one.
        for (const auto& [block, kind] : BLOCKS)
            if (name.compare(isEnd, std::string::npos, block) == 0) beginPiece(isEnd ? Kind::TEXT : kind, _piece.link);
        for (const char* other : {"br", "div", "tr"})
            if (name.compare(isEnd, std::string::npos, other) == 0) breakLine();
        return end;
    }

    static std::string attribute(const std::string& tag, const std::string& name) {
        size_t begin = tag.find(name + "=");
        if (begin == std::string::npos) return "";
        begin += name.size() + 1;
        const char quote = tag[begin];
        // An unquoted value ends at a space or at the tag's ">", which the tag text includes.
        if (quote != '"' && quote != '\'') return tag.substr(begin, tag.find_first_of(" >", begin) - begin);
        return tag.substr(begin + 1, tag.find(quote, begin + 1) - begin - 1);
    }

    // Without its size the lines below would jump when it arrives.
    void addPicture(const std::string& tag) {
        const auto side = [&tag](const char* name) { return float(std::atof(attribute(tag, name).c_str())); };
        const Size size(side("width"), side("height"));
        // Written as a negated test so that NaN, which atof can return, is refused too. A missing
        // attribute reads as 0 and fails here as well.
        if (!(size.width >= 1 && size.width <= MAX_SIDE && size.height >= 1 && size.height <= MAX_SIDE)) return;
        if (++_pictureCount > MAX_PICTURES) return;
        beginPiece(Kind::PICTURE, _piece.link);
        _piece.text = attribute(tag, "src");
        _piece.size = size;
        // Stores the picture, or drops it if its address is empty, and lets text that follows keep
        // the same link.
        beginPiece(Kind::TEXT, _piece.link);
    }

    size_t readEntity(size_t begin) {
        static constexpr std::pair<const char*, char> ENTITIES[] = {
            {"&amp;", '&'}, {"&lt;", '<'}, {"&gt;", '>'}, {"&quot;", '"'}, {"&#39;", '\''}, {"&#x27;", '\''}, {"&nbsp;", ' '}};
        for (const auto& [entity, letter] : ENTITIES) {
            const size_t length = std::string::traits_type::length(entity);
            if (_page.compare(begin, length, entity) != 0) continue;
            // Bypasses add, so a "&nbsp;" stays even beside another space. The page is read just
            // once, so "&amp;lt;" gives the text "&lt;" and no tag.
            _piece.text += letter;
            return begin + length;
        }
        // An unknown entity is kept as written, starting with its "&".
        add('&');
        return begin + 1;
    }

    const std::string _page;
    PagePiece _piece;
    std::vector<PagePiece> _pieces;
    size_t _pictureCount = 0;
};

}  // namespace

std::vector<PagePiece> readPage(const std::string& page) { return PageReader(page.substr(0, MAX_PAGE)).read(); }

}  // namespace engine
