#pragma once

#include <cstddef>
#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/draw/Sprite.h"
#include "engine/kit/Speaker.h"

namespace engine::kit::movie {

// Stands in for the movie kit, under its names: keeps the time of movies and reports their ends. It decodes no video: a
// movie is a row of shots, made of the game's pictures, and a sound. Engine thread.

struct Time {
    int64_t count;
    int64_t unit;
    double seconds() const { return static_cast<double>(count) / static_cast<double>(unit); }
};

struct FrameInfo {
    int width;
    int height;
};

// The paths of a backdrop and of the figures that stand before it.
using Shot = std::vector<std::string>;

enum PlayerStatus { Stopped = 0, Playing = 5, PlayEnd = 6, Error = 7 };

class Player {
public:
    Player();
    ~Player();
    Player(const Player&) = delete;
    Player& operator=(const Player&) = delete;

    void setFile(const std::string& path);
    // The path only names the movie.
    void setData(const void* bytes, size_t size, const std::string& path = "");
    const std::string& path() const { return _path; }
    void prepare();
    // Begins at time 0, whatever the status was. The status is `Playing` at once, or `Error` for a missing or unreadable
    // movie.
    void start();
    // Ends a pause too.
    void stop();

    void setPaused(bool paused);
    bool isPaused() const { return _paused; }
    // Looked at when the end is reached.
    void setLoop(bool loop) { _loop = loop; }
    bool isLoop() const { return _loop; }
    void setVolume(float volume) { _volume = volume; }
    float getVolume() const { return _volume; }

    int getStatus() const { return _status; }
    // Begins anew in each round of a loop; 0 while stopped.
    Time getTime() const;
    // From 0 to 1.
    float progress() const;
    // False before the first frame and after a stop.
    bool getFrameInfo(FrameInfo& info) const;
    // They share the time evenly.
    const std::vector<Shot>& shots() const { return _content.shots; }

    // The kit's clock.
    void advance(float seconds);
    void updateSpeaker();

private:
    struct Content {
        FrameInfo frame{};
        // 0: unreadable.
        double seconds = 0;
        std::vector<Shot> shots;
        speaker::Wave sound;
    };
    static Content read(const std::vector<std::vector<std::string>>& lines);

    std::string _path;
    // Given as bytes; else the file is read at the start.
    std::unique_ptr<Content> _data;
    Content _content;
    std::unique_ptr<speaker::Voice> _voice;
    double _time = 0;
    float _volume = 1;
    PlayerStatus _status = Stopped;
    bool _hasFrame = false;
    bool _paused = false;
    bool _loop = false;
};

void criManaPlayer_SetBufferingTime(Player* player, float seconds);
// Holds all players, later ones too, and leaves their own pause alone.
void criMana_SetAllPauseFlag(bool paused);

// Shows its player's frame, stretched over the content size, as soon as there is one.
class FrameSprite : public Sprite {
public:
    static FrameSprite* create();
    // Null at first.
    Player* getPlayer() const { return _player.get(); }
    void setPlayer(std::unique_ptr<Player> player) { _player = std::move(player); }
    void draw(Renderer* renderer, const Mat4& transform, unsigned flags) override;

private:
    // Null for a missing one.
    Texture* picture(const std::string& path);
    // `progress` goes from 0 to 1 while the shot is shown.
    void drawShot(Renderer* renderer, const Mat4& transform, const Shot& shot, float progress, float opacity);

    std::unique_ptr<Player> _player;
    std::map<std::string, RefPtr<Texture>> _pictures;
};

}  // namespace engine::kit::movie
