#include "engine/widget/WebPage.h"

#include <curl/curl.h>

#include <algorithm>
#include <memory>
#include <set>

#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/event/EventDispatcher.h"
#include "engine/file/FileUtils.h"
#include "engine/kit/Kit.h"
#include "engine/net/HttpClient.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Layer.h"
#include "engine/text/Font.h"
#include "engine/text/Label.h"
#include "engine/widget/Reach.h"
#include "engine/widget/ScrollView.h"

namespace engine {
namespace {

constexpr auto INK = Color4B::fromHex(0x243040), BLUE = Color4B::fromHex(0x2d6f9f), ORANGE = Color4B::fromHex(0xf59b2f);
constexpr float MARGIN = 8;
constexpr auto BULLET = "•";
constexpr float BULLET_ROOM = 14;
// Of a link.
constexpr auto CARD = "2d/common/ui/card.png", ARROW = "2d/common/ui/arrow_right.png";
constexpr float CARD_INSET = 16, CARD_PADDING = 12, ARROW_ROOM = 34, ARROW_SCALE = 0.5f;
// A page from outside must not fill the memory.
constexpr int MAX_PICTURE_SIDE = 2048;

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

struct Look {
    const char* font;
    float size;
    Color4B color;
    float spaceAbove;
};

Look lookOf(const PagePiece& piece) {
    constexpr auto THIN_FONT = "fonts/TBPGothic-H.ttf";
    if (!piece.link.empty()) return {Font::DEFAULT, 14, INK, 8};
    switch (piece.kind) {
        case PagePiece::HEADING: return {Font::DEFAULT, 18, INK, 12};
        case PagePiece::SUBHEADING: return {Font::DEFAULT, 15, BLUE, 16};
        case PagePiece::ITEM: return {THIN_FONT, 14, INK, 6};
        default: return {THIN_FONT, 14, INK, 8};
    }
}

Label* createLabel(const std::string& text, const Look& look, float width) {
    Label* const label = Label::create(text, look.font, look.size);
    label->setTextColor(look.color);
    label->setMaxLineWidth(std::max(1.f, width));
    label->setAnchor({0, 0});
    return label;
}

// The words lie on a card with an arrow, so that one sees what can be pressed.
SceneNode* createLink(const std::string& text, const Look& look, float width) {
    Label* const label = createLabel(text, look, width - CARD_PADDING - ARROW_ROOM);
    label->setPosition(CARD_PADDING, CARD_PADDING);
    const Size size(width, label->getContentSize().height + 2 * CARD_PADDING);
    auto* const card = NineSliceSprite::create(CARD);
    card->setInsets(CARD_INSET, CARD_INSET, CARD_INSET, CARD_INSET);
    card->setPreferredSize(size);
    card->addChild(label);
    Sprite* const arrow = Sprite::create(ARROW);
    arrow->setScale(ARROW_SCALE);
    arrow->setPosition(width - ARROW_ROOM / 2, size.height / 2);
    card->addChild(arrow);
    return card;
}

SceneNode* createItem(const std::string& text, const Look& look, float width) {
    SceneNode* const item = SceneNode::create();
    Label* const label = createLabel(text, look, width - BULLET_ROOM);
    label->setPosition(BULLET_ROOM, 0);
    item->setContentSize({width, label->getContentSize().height});
    item->addChild(label);
    Label* const bullet = createLabel(BULLET, {Font::DEFAULT, look.size, ORANGE, 0}, BULLET_ROOM);
    bullet->setAnchor({0, 1});
    bullet->setPosition(2, item->getContentSize().height);
    item->addChild(bullet);
    return item;
}

// Keeps the picture's place until it has come.
SceneNode* createPicture(const Size& size, Texture* texture, float width) {
    SceneNode* const place = SceneNode::create();
    const float scale = std::min(1.f, width / size.width);
    place->setContentSize(size * scale);
    if (!texture) return place;
    Sprite* const sprite = Sprite::createWithTexture(texture);
    sprite->setAnchor({0, 0});
    sprite->setScaleX(place->getContentSize().width / texture->size().width);
    sprite->setScaleY(place->getContentSize().height / texture->size().height);
    place->addChild(sprite);
    return place;
}

void fetch(const std::string& url, const std::function<void(bool success, const std::string& content)>& callback) {
    if (!isWebAddress(url)) {
        const std::string content = FileUtils::readText(url);
        return callback(!content.empty(), content);
    }
    const auto request = RefPtr<HttpRequest>::adopt(new HttpRequest);
    request->url = url;
    request->inBackground = true;
    request->callback = [callback](HttpClient*, HttpResponse* response) {
        callback(response->success, std::string(response->body.begin(), response->body.end()));
    };
    HttpClient::getInstance()->send(request);
}

// Null for what is no picture, or too large for a page.
RefPtr<Texture> textureOf(const std::string& content) {
    const auto image = RefPtr<Image>::adopt(new Image);
    if (!image->initWithData(content.data(), content.size())) return nullptr;
    return std::max(image->width(), image->height()) <= MAX_PICTURE_SIDE ? Texture::create(*image) : nullptr;
}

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
            const Rect box(Vec2(), link.row->getContentSize());
            if (box.contains(link.row->toLocal(touch->location())) && touchReaches(link.row, touch->location()))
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
    fetch(url, whileAlive(this, [this, url, navigation = _navigation](bool success, const std::string& content) {
              if (navigation != _navigation) return;
              if (!success) {
                  call(onFailed, this, url);
                  return;
              }
              _url = url;
              _pieces = readPage(content);
              _pictures.clear();
              // It begins at its top.
              _view->setContainer(nullptr);
              layOut();
              loadPictures();
          }));
}

void WebPage::loadPictures() {
    std::set<std::string> addresses;
    for (const PagePiece& piece : _pieces)
        if (piece.kind == PagePiece::PICTURE) addresses.insert(piece.text);
    for (const std::string& address : addresses) {
        const auto show = [this, address, page = _url](bool success, const std::string& content) {
            if (page != _url) return;
            const auto isMeant = [&](const PagePiece& piece) {
                return piece.kind == PagePiece::PICTURE && piece.text == address;
            };
            _pictures[address] = success ? textureOf(content) : nullptr;
            // The others close its gap.
            if (!_pictures[address]) _pieces.erase(std::remove_if(_pieces.begin(), _pieces.end(), isMeant), _pieces.end());
            layOut();
        };
        fetch(resolve(address, _url), whileAlive(this, show));
    }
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
    SceneNode* const holder = _view->getContainer();
    holder->removeAllChildren();
    _links.clear();
    const float width = std::max(1.f, getContentSize().width - 2 * MARGIN);
    float height = 0;
    for (const PagePiece& piece : _pieces) {
        const Look look = lookOf(piece);
        SceneNode* row;
        if (piece.kind == PagePiece::PICTURE)
            row = createPicture(piece.size, _pictures[piece.text], width);
        else if (!piece.link.empty())
            row = createLink(piece.text, look, width);
        else if (piece.kind == PagePiece::ITEM)
            row = createItem(piece.text, look, width);
        else
            row = createLabel(piece.text, look, width);
        row->setAnchor({0, 0});
        holder->addChild(row);
        height += look.spaceAbove + row->getContentSize().height;
        // Counted from the top until the whole height is known.
        row->setPosition(MARGIN, -height);
        if (!piece.link.empty()) _links.push_back({row, resolve(piece.link, _url)});
    }
    height += MARGIN;
    for (SceneNode* row : holder->getChildren()) row->setPositionY(row->getPositionY() + height);
    holder->setContentSize(Size(getContentSize().width, height));
}

}  // namespace engine
