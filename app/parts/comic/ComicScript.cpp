/*
 * Builds the page that follows a comic and decides where its buttons lead. During init it offers
 * the reward, fills the titles and then branches by comic type: a story episode gets its cover and
 * a look ahead to the next one, a character's comic gets its cell and only the way back. The
 * buttons act through the two public callbacks, which showIn fills in for a comic scene; whoever
 * calls create directly has to set them.
 */
#include "app/parts/comic/ComicScript.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/ButtonReturn.h"
#include "app/parts/comic/ComicCells.h"
#include "app/parts/comic/PopupReward.h"
#include "app/scene/SceneManager.h"
#include "app/scene/comic/Comic.h"
#include "app/scene/home/ChangeToHome.h"
#include "engine/base/Text.h"
#include "engine/widget/ControlButton.h"
#include "lib/Assert.h"
#include "lib/UnixTime.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace master = parameter::master;
namespace user = parameter::user;

void changeToComicPage() {
    auto* const scenes = scene::Manager::getInstance();
    // Home opens at its comics only if the scenes may be left; otherwise just the top scene is
    // given up.
    scenes->canLeave() ? scene::changeToHome(scene::HomeArgument::COMICS) : scenes->returnScene();
}

ComicScript* ComicScript::showIn(scene::Comic* scene, int64_t rewardGroupId) {
    ComicScript* const page = create(scene->getUserComic(), rewardGroupId);
    if (!page) return nullptr;
    page->setReturnButtonCallbackToHome();
    page->_onToNextButtonTouched = [scene](const user::Comic* next) {
        // Without a next comic the scene stays as it is, and goOn still takes the page away.
        if (next) scene->reload(next);
    };
    page->_onToBeforeButtonTouched = [] { scene::Manager::getInstance()->returnScene(); };
    scene->addChild(page);
    return page;
}

bool ComicScript::init(const user::Comic* comic, int64_t rewardGroupId) {
    // The comic is tested first, as everything below reads its master data.
    if (!ASSERTED(comic) || !BuilderPart::init("ccbi/parts/comic/ComicPostScript.ccbi")) return false;
    _comic = comic;
    setCloseHandler("_toBeforeButton", [this] { call(_onToBeforeButtonTouched); });
    setHandler("_toNextButton", [this] { goOn(); });
    blockTouchEvent();
    // The key leads back, not home.
    if (auto* const home = layout()->getVariableAs<ButtonReturn*>("_toTopButton")) home->onBackKeyListenerDestroy();

    showReward(rewardGroupId);
    layout()->setLabelText("_titleLabel", comic->master->getComicTitle());
    layout()->setLabelText("_sectionTitleLabel", comic->master->title);
    if (comic->master->comicType == master::Comic::TYPE_STORY)
        updateMainComic();
    else if (ASSERTED(comic->master->comicType == master::Comic::TYPE_CHARACTER))
        updateCharacterComic();
    return true;
}

void ComicScript::showReward(int64_t rewardGroupId) {
    const auto rewards = rules().findRewards(rewardGroupId);
    // An empty group is normal and shows nothing. More than one reward trips the assertion, since
    // the popup has room for one.
    if (rewards.empty() || !ASSERTED(rewards.size() == 1)) return;
    PopupReward* const popup = PopupReward::create(rewards.front());
    if (!popup) return;
    popup->content()->setLabelText("_descriptionLabel", std::string("처음 완독했습니다.\n아이템 선물!!"));
    popup->open();
}

void ComicScript::updateMainComic() {
    layout()->setSpriteTexture("_headerSprite", std::string("2d/home/manga_banner_header_main.png"));
    if (CellComicCover* const cover = CellComicCover::create()) {
        cover->setComic(_comic);
        // The refresh also runs showReward of the cell, so a comic with no gems left to give is
        // marked as read here.
        cover->refresh();
        layout()->getVariable("_coverNode")->addChild(cover);
    }
    // Asks the master data, so that an episode still to come can be announced. The button itself
    // goes by the player's records, in goOn.
    const master::Comic* const next = rules().findNextComic(_comic->master);
    // The test for null comes first, as the last episode has no successor whose date could be
    // read.
    const bool isAvailable = next && UnixTime::getInstance()->getRemainingSecondsFrom(next->startDatetime) <= 0;
    layout()->getVariableAs<Control*>("_toNextButton")->setEnabled(isAvailable);
    showMembers(layout(), !isAvailable, {"_curtainSprite"});
    if (isAvailable) return;
    // If episode 12 is next but not out, this gives "제12화" above the two lines of the release
    // notice. If none is planned, only the fixed text shows.
    layout()->setLabelText("_noticeLabel",
                           next ? format("제%d화\n", next->storyNo) + comicReleaseNotice(next->startDatetime) : "Coming Soon！");
}

void ComicScript::updateCharacterComic() {
    layout()->setSpriteTexture("_headerSprite", std::string("2d/home/manga_banner_header_chara.png"));
    layout()->setSpriteTexture("_toBeforeTextSprite", std::string("2d/home/manga_text_btn_charamanga.png"));
    const auto* const group = rules().findCharacterGroupByComicId(_comic->master->comicId);
    if (CellCharacterComic* const cell = group ? CellCharacterComic::create() : nullptr) {
        // Leaves unlocked at its default of true, so the cell shows no lock.
        cell->setParameter(std::make_shared<CellCharacterComicParameter>(group));
        cell->refresh();
        layout()->getVariable("_coverNode")->addChild(cell);
    }
    // The parents are hidden and moved rather than the buttons, so what lies beside a button in
    // its parent goes with it.
    SceneNode* const next = layout()->getVariable("_toNextButton")->getParent();
    SceneNode* const back = layout()->getVariable("_toBeforeButton")->getParent();
    next->setVisible(false);
    // With one button left, it goes midway between the two places: from 100 and 300 to 200.
    back->setPositionX((back->getPositionX() + next->getPositionX()) / 2);
}

void ComicScript::goOn() {
    if (!ASSERTED(_onToNextButtonTouched)) return;
    // The callback runs before the removal, which can destroy this page and the callback with it.
    call(_onToNextButtonTouched, player().findNextComic(_comic));
    removeFromParent();
}

void ComicScript::setReturnButtonCallbackToHome() {
    auto* const button = layout()->getVariableAs<ButtonReturn*>("_toTopButton");
    if (!ASSERTED(button)) return;
    button->setTextSprite("2d/home/manga_text_btn_home.png");
    button->returnCallback = changeToComicPage;
}

void ComicScript::setFromNotComicSceneState() {
    auto* const button = layout()->getVariableAs<engine::ControlButton*>("_toBeforeButton");
    if (!ASSERTED(button)) return;
    // The steps build on each other: the new background gives the natural size, that size becomes
    // the button's, and its width then centres the text.
    button->setBackground("2d/common/01_btn/common_btn_sub_m_n_w168.png");
    button->setPreferredSize(button->naturalSize(Control::State::Normal));
    layout()->setSpriteTexture("_toBeforeTextSprite", std::string("2d/common/09_text/btn/common_text_btn_n_back.png"));
    layout()->getVariable("_toBeforeTextSprite")->setPositionX(button->getContentSize().width / 2);
    setReturnButtonCallbackToHome();
}

}  // namespace talvek::parts
