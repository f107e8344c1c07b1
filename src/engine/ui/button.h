// A picture that can be clicked: by pressing and letting go over it, or over anything below it in the tree. In a scene file it
// is written like an Image, with its caption as a child:
//
//   {"name": "Quit", "components": [{"class": "Button", "width": 160, "height": 48, "color": [0.3, 0.3, 0.4, 1]}],
//    "children": [{"name": "Text", "components": [{"class": "Label", "text": "退出游戏"}]}]}
#pragma once
#include "engine/ui/image.h"

namespace dance {

class Button : public Image {
  PLAIN_CLASS(Button, Image)
 public:
  using Handler = Event<void()>::Handler;
  Event<void()> clicked;
  void add_clicked(Handler handler) { clicked.add(std::move(handler)); }
  void remove_clicked(Handler handler) { clicked.remove(handler); }

  void Update() override;
  void OnDisable() override { Image::OnDisable(), finger_.reset(); }
  void draw(const Camera& camera) override;

 private:
  bool under(const struct Touch& touch) const;
  std::optional<std::int64_t> finger_;  // the finger that pressed the button
};

}  // namespace dance
