#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/draw/Texture.h"
#include "engine/scene/SceneNode.h"
#include "engine/widget/PageReader.h"

namespace engine {

class ColorLayer;
class ScrollView;

// Stands for a native web view: a white box that shows a page's text and pictures in the game's own look, and each of its
// links as a card to tap.
class WebPage : public SceneNode {
public:
    static WebPage* create();
    bool init() override;

    // A web address or the path of a file. Asked for and loaded in a later turn.
    void loadUrl(const std::string& url);
    // What a tap on a link does.
    void navigate(const std::string& url) { loadUrl(url); }
    // Only noted down: there is nothing that runs scripts. Any thread.
    void evaluateJS(const std::string& script);
    void setTransparentBackground(bool transparent = true);
    void setContentSize(const Size& size) override;

    // Asked at every navigation, the first too; false refuses it.
    std::function<bool(WebPage*, const std::string& url)> onShouldStart;
    // A load that was allowed and failed.
    std::function<void(WebPage*, const std::string& url)> onFailed;

private:
    struct Link {
        RefPtr<SceneNode> row;
        std::string url;
    };
    void load(const std::string& url);
    void loadPictures();
    void layOut();

    RefPtr<ColorLayer> _background;
    RefPtr<ScrollView> _view;
    std::string _url;
    std::vector<PagePiece> _pieces;
    // By their addresses in the page; null until they have come.
    std::map<std::string, RefPtr<Texture>> _pictures;
    std::vector<Link> _links;
    // The latest navigation: answers to earlier ones come too late.
    int _navigation = 0;
};

}  // namespace engine
