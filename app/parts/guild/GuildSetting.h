#pragma once

#include <optional>

#include "app/parameter/GuildConfig.h"
#include "app/parts/popup/base/PopupFrame.h"
#include "lib/platform/Keyboard.h"

namespace talvek::parts {

class GuildPolicySetting;

// The form with all that a guild says of itself: to found one, to change it, or to read it. Its owner sends it.
class GuildSetting : public PopupFrame {
public:
    enum class Type { Create, Edit, View };

    static GuildSetting* create(Type type) { return make<GuildSetting>(type); }
    bool init(Type type);
    void setGuildId(int64_t guildId);
    void setGuildConfig(const parameter::GuildConfig& config);

    // As it is shown now.
    parameter::GuildConfig getGuildConfig() const;
    // Since `setGuildConfig`; true without that. Policies that the form lacks don't count.
    bool changedGuildConfig() const;
    std::function<void(GuildSetting* setting)> _decideCallback;

    // One of the three texts.
    struct Field;

protected:
    void didOpen() override;

private:
    void setupForFounding();
    void setupForReading();
    void show();
    void setGuildSearchTargetFlag(bool on);
    void openKeyboard(const Field& field);
    void onTappedChangeEmblemButton();

    Type _type = Type::Create;
    // The texts and the emblem as they are shown.
    parameter::GuildConfig _shown;
    std::optional<parameter::GuildConfig> _reference;
    GuildPolicySetting* _policies = nullptr;
    bool _isSearchTarget = true;
    Keyboard _keyboard;
};

}  // namespace talvek::parts
