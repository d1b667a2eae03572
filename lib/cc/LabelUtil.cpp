#include "lib/cc/LabelUtil.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "engine/text/Font.h"
#include "lib/Assert.h"

namespace talvek {

namespace {

constexpr auto DEFAULT = u"default";
constexpr float BUTTON_OUTLINE = 2;

const LabelUtil::Colors COLORS = {
    {u"red", {197, 0, 0}},     {u"green", {62, 125, 62}},   {u"blue", {0, 108, 255}},    {u"yellow", {204, 110, 0}},
    {u"pink", {196, 70, 138}}, {u"purple", {120, 42, 169}}, {u"white", {255, 255, 255}}, {u"sparta", {226, 72, 25}},
};

std::function<void(std::u16string&)>& tagConversion() {
    static std::function<void(std::u16string&)> conversion;
    return conversion;
}

}  // namespace

std::unique_ptr<LabelUtil::ColoringText> LabelUtil::getColoringText(const std::string& text) {
    if (text.empty()) return nullptr;
    auto result = std::make_unique<ColoringText>();
    std::u16string& plain = result->textUtf16;
    const auto beginColor = [&](std::u16string name) { result->colorIndex.emplace_back(int(plain.size()), std::move(name)); };

    std::u16string source;
    if (!utf8ToUtf16(text, source)) {
        // Damaged text is shown as it is: the label marks the places that can't be read.
        beginColor(DEFAULT);
        result->text = text;
        return result;
    }

    size_t place = 0;
    for (;;) {
        beginColor(DEFAULT);
        const size_t open = source.find(u'<', place);
        const size_t close = open == std::u16string::npos ? open : source.find(u'>', open);
        if (close == std::u16string::npos) break;
        plain.append(source, place, open - place);

        std::u16string content = source.substr(open + 1, close - open - 1);
        const size_t colon = content.find(u':');
        if (colon != std::u16string::npos) {
            beginColor(content.substr(0, colon));
            content.erase(0, colon + 1);
        }
        call(tagConversion(), content);
        plain += content;
        place = close + 1;
    }
    plain.append(source, place);
    utf16ToUtf8(plain, result->text);
    return result;
}

void LabelUtil::setColoringString(Label* label, const ColoringText* data, const Color3B& defaultColor, const Colors& overrides) {
    label->removeAllChildren();
    label->setString(data ? data->text : "");
    if (!data || !ASSERTED(!data->colorIndex.empty())) return;

    const auto colorOf = [&](const std::u16string& name) {
        for (const Colors* colors : {&overrides, &COLORS}) {
            const auto found = colors->find(name);
            if (found != colors->end()) return found->second;
        }
        const auto ownDefault = overrides.find(DEFAULT);
        return ownDefault != overrides.end() ? ownDefault->second : defaultColor;
    };
    const size_t length = label->utf16().size();
    const auto& runs = data->colorIndex;
    for (size_t run = 0; run < runs.size(); ++run) {
        const Color3B color = colorOf(runs[run].second);
        const size_t end = run + 1 < runs.size() ? size_t(runs[run + 1].first) : length;
        for (size_t i = size_t(runs[run].first); i < end; ++i) label->setLetterColor(i, color);
    }
}

void LabelUtil::setColoringStringDirect(Label* label, const std::string& text, const Color3B& defaultColor,
                                        const Colors& overrides) {
    setColoringString(label, getColoringText(text).get(), defaultColor, overrides);
}

void LabelUtil::setTagStringConvert(std::function<void(std::u16string&)> convert) { tagConversion() = std::move(convert); }

void LabelUtil::setVisibleCharLength(Label* label, int length) { label->setVisibleLength(size_t(std::max(length, 0))); }

void LabelUtil::setVisibleCharLengthWithString(Label* label, const std::string& text) {
    std::u16string shown;
    utf8ToUtf16(text, shown);
    setVisibleCharLength(label, int(shown.size()));
}

Label* LabelUtil::createLabelOnTheButton(const char* text, int size) {
    Label* const label = Label::create(text, Font::DEFAULT, float(size));
    label->setOutline(Color4B::BLACK, BUTTON_OUTLINE);
    return label;
}

}  // namespace talvek
