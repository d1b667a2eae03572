#include "app/parts/produce/PopupHowtoProduce.h"

#include "app/parts/common/ListRows.h"
#include "app/parts/common/PagerDot.h"
#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/file/FileUtils.h"
#include "engine/widget/CheckBox.h"
#include "lib/cc/Members.h"
#include "lib/cc/ScrollPageView.h"

namespace talvek::parts {

namespace {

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
    _checkBoxNode = content()->getVariable("_checkBoxNode");
    if (!ASSERTED(pageNode && _checkBoxNode)) return false;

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
    _dots = PagerDot::create(int(_pageView->getPages().size()), DOT_DISTANCE / DOT_SCALE);
    _dots->setScale(DOT_SCALE);
    content()->getVariable("_baseIconNode")->addChild(_dots);
    _pageView->setPage(0);
}

void PopupHowtoProduce::turn(int pages) {
    const int count = int(_pageView->getPages().size());
    if (count > 0) _pageView->scrollToPage((_pageView->getCurPageIndex() + pages + count) % count);
}

void PopupHowtoProduce::showPage(int page) {
    _dots->setCurrentIndex(page);
    showMembers(content(), !_pageView->isFirstPage(), {"_ccbNodeArrowLeft"});
    showMembers(content(), !_pageView->isLastPage(), {"_ccbNodeArrowRight"});
}

}  // namespace talvek::parts
