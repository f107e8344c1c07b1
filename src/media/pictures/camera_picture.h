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
  /// Returns a picture of at most that size. Null without a camera; the log says why.
  static Shared<CameraPicture> open(int width, int height, int rate);
  CameraPicture(int width, int height, int rate);
  ~CameraPicture() override;

  void Play() { playing_ = true; }
  /// Goes on showing what it last saw.
  void Pause() { playing_ = false; }
  bool get_playing() const { return playing_; }

  /// Whether it was opened with these values. The camera may deliver less.
  bool suits(int width, int height, int rate) const {
    return width == wantedWidth_ && height == wantedHeight_ && rate == rate_;
  }
  const std::string& get_device() const { return device_; }
  int get_turn() const { return turn_; }  // the degrees by which to turn it to the left, so that it is upright
  bool get_mirrored() const { return mirrored_; }

  /// Returns a copy that no longer changes, rotated by 180 degrees when `turned`.
  Shared<Picture> shot(bool turned) const;

  /// Takes the next picture of each playing camera when it is due.
  static void step();

 private:
  void look();

  const int wantedWidth_, wantedHeight_, rate_;
  std::string device_;
  int turn_ = 0;
  bool mirrored_ = false, playing_ = false;
  double next_ = 0;  // the real time at which the next picture is due
};

}  // namespace dance
