#include "app/parts/produce/PopupHowtoProduce.h"

#include "app/parts/common/ListRows.h"
#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/file/FileUtils.h"
#include "engine/widget/CheckBox.h"
#include "lib/cc/Members.h"
#include "lib/cc/ScrollPageView.h"

namespace talvek::parts {

namespace {

constexpr auto ACTIVE_ICON_FILE = "2d/common/10_carousel/common_carousel_icon_active.png";
constexpr auto INACTIVE_ICON_FILE = "2d/common/10_carousel/common_carousel_icon_inactive.png";
constexpr float DOT_DISTANCE = 13, DOT_SCALE = 0.85f;

Widget* createPage(const std::string& image, const Size& size) {
    Widget* const page = createHolder(size);
    Sprite* const picture = Sprite::create(image);
    picture->setPosition(Vec2(size) / 2);
    page->addChild(picture);
    return page;
}

}  // namespace

bool PopupHowtoProduce::init() {
    if (!PopupFrame::init(PopupType::Large, ButtonNum::Close, "ccbi/parts/popup/PopupHowtoProduce.ccbi")) return false;
    setTitle("이용 방법");
    SceneNode* const pageNode = content()->getVariable("_scrollPageViewNode");
    _baseIconNode = content()->getVariable("_baseIconNode");
    _checkBoxNode = content()->getVariable("_checkBoxNode");
    if (!ASSERTED(pageNode && _baseIconNode && _checkBoxNode)) return false;

    _pageView = ScrollPageView::create();
    _pageView->setContentSize(pageNode->getContentSize());
    _pageView->onPageChangedCallback = [this](ScrollPageView*, int page) { showPage(page); };
    pageNode->addChild(_pageView);
    for (const auto& [arrow, pages] : {std::pair("_ccbNodeArrowLeft", -1), std::pair("_ccbNodeArrowRight", 1)}) {
        auto* const node = content()->getVariableAs<BuilderNode*>(arrow);
        if (!ASSERTED(node)) return false;
        listener()->add(node->getVariable("arrow"), [this, turns = pages](Control*, Control::EventType) { turn(turns); });
    }
    setHandler("_checkButtonExtension", [this] {
        if (_checkBox) _checkBox->setSelected(!_checkBox->isSelected());
    });
    return true;
}

void PopupHowtoProduce::didOpen() { addCheckBox(); }

void PopupHowtoProduce::addCheckBox() {
    _checkBox = CheckBox::create("2d/common/13_icon/common_icon_checkBox_base.png", "2d/common/13_icon/common_icon_check_m.png");
    if (_checkBox) _checkBoxNode->addChild(_checkBox);
}

void PopupHowtoProduce::setProdcueId(int produceId) {
    for (int number = 1;; ++number) {
        const std::string image = format("2d/produce/howto/produce%02d_howto_%02d.png", produceId, number);
        if (!FileUtils::fileExists(image)) break;
        _pageView->addPage(createPage(image, _pageView->getContentSize()));
    }
    addDots();
    _pageView->setPage(0);
}

void PopupHowtoProduce::addDots() {
    const int count = int(_pageView->getPages().size());
    for (int i = 0; i < count; ++i) {
        Sprite* const dot = Sprite::create(INACTIVE_ICON_FILE);
        dot->setScale(DOT_SCALE);
        dot->setPosition((float(i) - float(count - 1) / 2) * DOT_DISTANCE, 0);
        _baseIconNode->addChild(dot);
        _dots.push_back(dot);
    }
}

void PopupHowtoProduce::turn(int pages) {
    const int count = int(_dots.size());
    if (count > 0) _pageView->scrollToPage((_pageView->getCurPageIndex() + pages + count) % count);
}

void PopupHowtoProduce::showPage(int page) {
    for (int i = 0; i < int(_dots.size()); ++i) _dots[i]->setTexture(i == page ? ACTIVE_ICON_FILE : INACTIVE_ICON_FILE);
    showMembers(content(), page != 0, {"_ccbNodeArrowLeft"});
    showMembers(content(), page + 1 != int(_dots.size()), {"_ccbNodeArrowRight"});
}

}  // namespace talvek::parts
