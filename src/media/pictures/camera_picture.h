// What the phone's camera sees, as a picture that changes while it plays:
//
//   if (const auto camera = CameraPicture::open(640, 480, 25)) {
//     camera->Play();
//     widget->set_mainTexture(camera);
//   }
#pragma once
#include "engine/drawing/texture.h"

namespace dance {

class CameraPicture : public Picture {
  PLAIN_CLASS(CameraPicture, Picture)
 public:
  /// Null without a camera; the log says why. The picture is at most as large as wanted.
  static Shared<CameraPicture> open(int width, int height, int rate);
  CameraPicture(int width, int height, int rate);
  ~CameraPicture() override;

  void Play() { playing_ = true; }
  /// Goes on showing what it last saw.
  void Pause() { playing_ = false; }
  bool get_playing() const { return playing_; }

  /// What was wanted. The camera may have less.
  bool suits(int width, int height, int rate) const {
    return width == wantedWidth_ && height == wantedHeight_ && rate == rate_;
  }
  const std::string& get_device() const { return device_; }
  int get_turn() const { return turn_; }  // how far it has to be turned to stand upright, in degrees to the left
  bool get_mirrored() const { return mirrored_; }

  /// What it shows, as a picture that stays; `turned` by half.
  Shared<Picture> shot(bool turned) const;

  /// Those that play see their next pictures.
  static void step();

 private:
  void look();

  const int wantedWidth_, wantedHeight_, rate_;
  std::string device_;
  int turn_ = 0;
  bool mirrored_ = false, playing_ = false;
  double next_ = 0;  // the real time of the next look
};

}  // namespace dance
