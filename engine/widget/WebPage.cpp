#include "engine/widget/WebPage.h"

#include <curl/curl.h>

#include <algorithm>
#include <memory>

#include "engine/base/Text.h"
#include "engine/event/EventDispatcher.h"
#include "engine/file/FileUtils.h"
#include "engine/kit/Kit.h"
#include "engine/net/HttpClient.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Layer.h"
#include "engine/text/Label.h"
#include "engine/widget/Reach.h"
#include "engine/widget/ScrollView.h"

namespace engine {
namespace {

constexpr auto FONT = "fonts/TBPGothic-H.ttf";
constexpr float FONT_SIZE = 13, HEADING_SIZE = 16;
constexpr float MARGIN = 8, GAP = 7;
constexpr Color4B TEXT_COLOR{40, 40, 40}, LINK_COLOR{0, 90, 200};
// Enough for any notice; more would only cost time.
constexpr size_t MAX_PAGE = 100000;

bool isWebAddress(const std::string& url) { return url.rfind("http://", 0) == 0 || url.rfind("https://", 0) == 0; }

// Where a link of a page leads.
std::string resolve(const std::string& link, const std::string& page) {
    if (link.find("://") != std::string::npos) return link;
    if (!isWebAddress(page)) return page.substr(0, page.rfind('/') + 1) + link;
    const std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> url(curl_url(), curl_url_cleanup);
    char* text = nullptr;
    if (curl_url_set(url.get(), CURLUPART_URL, page.c_str(), 0) || curl_url_set(url.get(), CURLUPART_URL, link.c_str(), 0) ||
        curl_url_get(url.get(), CURLUPART_URL, &text, 0))
        return "";
    const std::string result = text;
    curl_free(text);
    return result;
}

// A heading, a paragraph, or the text of a link.
struct Piece {
    std::string text;
    std::string link;
    bool isHeading = false;
};

// Takes the words and links out of a page.
class PageReader {
public:
    explicit PageReader(const std::string& page) : _page(page) {}

    std::vector<Piece> read() {
        _pieces.emplace_back();
        for (size_t i = 0; i < _page.size();) {
            if (_page[i] == '<')
                i = readTag(i);
            else if (_page[i] == '&')
                i = readEntity(i);
            else
                add(_page[i++]);
        }
        return std::move(_pieces);
    }

private:
    void add(char letter) {
        std::string& text = _pieces.back().text;
        if (!std::isspace(uint8_t(letter)))
            text += letter;
        else if (!text.empty() && text.back() != ' ' && text.back() != '\n')
            text += ' ';
    }

    void breakLine() {
        std::string& text = _pieces.back().text;
        while (!text.empty() && text.back() == ' ') text.pop_back();
        if (!text.empty() && text.back() != '\n') text += '\n';
    }

    size_t skipPast(const std::string& end, size_t from) const {
        const size_t found = _page.find(end, from);
        return found == std::string::npos ? _page.size() : found + end.size();
    }

    size_t readTag(size_t begin) {
        if (_page.compare(begin, 4, "<!--") == 0) return skipPast("-->", begin);
        const size_t end = skipPast(">", begin);
        const std::string tag = _page.substr(begin, end - begin);
        std::string name = tag.substr(1, tag.find_first_of(" \t\r\n/>", 2) - 1);
        std::transform(name.begin(), name.end(), name.begin(), [](char c) { return char(std::tolower(uint8_t(c))); });
        for (const char* unseen : {"script", "style", "head"})
            if (name == unseen) return skipPast("</" + name + ">", end);
        if (name == "a") _pieces.push_back({"", attribute(tag, "href")});
        if (name == "/a") _pieces.emplace_back();
        const std::string block = name.substr(name[0] == '/');
        for (const char* paragraph : {"p", "h1", "h2", "h3", "h4"})
            if (block == paragraph) _pieces.push_back({"", _pieces.back().link, name[0] == 'h'});
        for (const char* other : {"br", "div", "li", "tr"})
            if (block == other) breakLine();
        return end;
    }

    static std::string attribute(const std::string& tag, const std::string& name) {
        size_t begin = tag.find(name + "=");
        if (begin == std::string::npos) return "";
        begin += name.size() + 1;
        const char quote = tag[begin];
        if (quote != '"' && quote != '\'') return tag.substr(begin, tag.find_first_of(" >", begin) - begin);
        return tag.substr(begin + 1, tag.find(quote, begin + 1) - begin - 1);
    }

    size_t readEntity(size_t begin) {
        static constexpr std::pair<const char*, char> ENTITIES[] = {{"&amp;", '&'},  {"&lt;", '<'},   {"&gt;", '>'},
                                                                    {"&quot;", '"'}, {"&#39;", '\''}, {"&nbsp;", ' '}};
        for (const auto& [entity, letter] : ENTITIES) {
            const size_t length = std::string::traits_type::length(entity);
            if (_page.compare(begin, length, entity) != 0) continue;
            _pieces.back().text += letter;
            return begin + length;
        }
        add('&');
        return begin + 1;
    }

    const std::string& _page;
    std::vector<Piece> _pieces;
};

}  // namespace

WebPage* WebPage::create() { return make<WebPage>(); }

bool WebPage::init() {
    if (!SceneNode::init()) return false;
    setAnchor({0.5f, 0.5f});
    _background = ColorLayer::create(Color4B::WHITE, 0, 0);
    _view = ScrollView::create(Size());
    addChild(_background);
    addChild(_view);

    TouchListener* listener = TouchListener::create();
    listener->onTouchBegan = [this](Touch* touch, Event*) { return touchReaches(this, touch->location()); };
    listener->onTouchEnded = [this](Touch* touch, Event*) {
        if (touch->start().distance(touch->location()) >= DRAG_DISTANCE) return;
        for (const Link& link : _links) {
            const Rect box(Vec2(), link.label->getContentSize());
            if (box.contains(link.label->toLocal(touch->location())) && touchReaches(link.label, touch->location()))
                return navigate(std::string(link.url));
        }
    };
    Engine::getInstance()->dispatcher()->add(listener, this);
    return true;
}

void WebPage::loadUrl(const std::string& url) {
    const int navigation = ++_navigation;
    runOnEngineThread([page = WeakPtr<WebPage>(this), url, navigation] {
        const RefPtr<WebPage> keep(page.get());
        if (!keep || navigation != keep->_navigation) return;
        if (!keep->onShouldStart || call(keep->onShouldStart, keep.get(), url)) keep->load(url);
    });
}

void WebPage::load(const std::string& url) {
    if (!isWebAddress(url)) {
        const std::string page = FileUtils::readText(url);
        return finish(url, !page.empty(), page);
    }
    const auto request = RefPtr<HttpRequest>::adopt(new HttpRequest);
    request->url = url;
    request->inBackground = true;
    request->callback = [page = WeakPtr<WebPage>(this), url, navigation = _navigation](HttpClient*, HttpResponse* response) {
        const RefPtr<WebPage> keep(page.get());
        if (!keep || navigation != keep->_navigation) return;
        keep->finish(url, response->success, std::string(response->body.begin(), response->body.end()));
    };
    HttpClient::getInstance()->send(request);
}

void WebPage::finish(const std::string& url, bool success, const std::string& page) {
    if (!success) {
        call(onFailed, this, url);
        return;
    }
    _url = url;
    _page = page.substr(0, MAX_PAGE);
    layOut();
}

void WebPage::evaluateJS(const std::string& script) { kit::log("web script " + script); }

void WebPage::setTransparentBackground(bool transparent) { _background->setVisible(!transparent); }

void WebPage::setContentSize(const Size& size) {
    SceneNode::setContentSize(size);
    if (!_view) return;
    _background->setContentSize(size);
    _view->setViewSize(size);
    layOut();
}

void WebPage::layOut() {
    SceneNode* holder = _view->getContainer();
    holder->removeAllChildren();
    _links.clear();
    float height = 0;
    for (const Piece& piece : PageReader(_page).read()) {
        const size_t last = piece.text.find_last_not_of(" \n");
        if (last == std::string::npos) continue;
        Label* label = Label::create(piece.text.substr(0, last + 1), FONT, piece.isHeading ? HEADING_SIZE : FONT_SIZE);
        label->setTextColor(piece.link.empty() ? TEXT_COLOR : LINK_COLOR);
        label->setMaxLineWidth(std::max(1.f, getContentSize().width - 2 * MARGIN));
        label->setAnchor({0, 0});
        holder->addChild(label);
        height += (piece.isHeading ? 2 * GAP : GAP) + label->getContentSize().height;
        // Counted from the top until the whole height is known.
        label->setPosition(MARGIN, -height);
        if (!piece.link.empty()) _links.push_back({label, resolve(piece.link, _url)});
    }
    height += MARGIN;
    for (SceneNode* label : holder->getChildren()) label->setPositionY(label->getPositionY() + height);
    holder->setContentSize(Size(getContentSize().width, height));
}

}  // namespace engine
