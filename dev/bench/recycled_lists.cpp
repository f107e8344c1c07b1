// Scrolls by one row, back and forth in the middle of a long list. The reference is a shorter list that uses as many objects.
#include "bench.h"
#include "engine/engine.h"
#include "ui/lists/panel/ui_draggable_panel.h"
#include "ui/lists/recycled/ui_dy_grid.h"
#include "widgets/sprites/sprite.h"

namespace dance {
namespace {

// Times engine frames in which a recycled grid moves by one row and back. Both sides run the same
// class and differ in the number of songs, 5000 against 50, while the pool is 12 objects in each.
// The constructor sets up the panel, the row to clone and the grid, then resets the grid and moves
// to the middle, where rows are left in both directions. Lists stay inactive except while they
// scroll.
constexpr int steps = 1000;
constexpr float cell = 100;

class SongList {
 public:
  explicit SongList(int songs) : list_(SceneObject::create("List")) {
    auto& panel = list_.add<Panel>();
    panel.clipping = PanelClipping::HardClip;
    panel.clipRange = {0, 0, 400, 600};
    drag_ = &list_.add<UIDraggablePanel>();
    auto& row = SceneObject::create("Row", &list_);
    row.add<Sprite>();
    grid_ = &SceneObject::create("Rows", &list_).add<UIDyGrid>();
    grid_->objClone = &row;
    grid_->objPanel = &list_;
    grid_->arrangement = UIDyGrid::Arrangement::Vertical;
    // The negative height makes rows follow one another downwards.
    grid_->heightCell = -cell;
    grid_->fixItemSize = 12;
    grid_->maxItemSize = songs;
    // The callback captures this, so a SongList must stay where it was built; the rows below hold
    // theirs as statics. It gets the song's number and the index of the object that shows it.
    grid_->onUpdateData = [this](int song, int shown) {
      grid_->m_lstItems[std::size_t(shown)]->component<Sprite>()->set_depth(song % 7);
    };
    grid_->Reset();
    // For 5000 songs this is 2500 * 100 = 250000 units, for 50 songs 2500.
    drag_->MoveRelative({0, float(songs / 2) * cell, 0});
    list_.SetActive(false);
  }
  long scroll() {
    list_.SetActive(true);
    for (int i = 0; i < steps; ++i) {
      // Even steps go forward and odd ones back. As the number of steps is even, each batch ends
      // where it began.
      drag_->MoveRelative({0, i % 2 ? -cell : cell, 0});
      Engine::runFrame(0.016);
    }
    list_.SetActive(false);
    return steps;
  }

 private:
  SceneObject& list_;
  Handle<UIDraggablePanel> drag_;
  Handle<UIDyGrid> grid_;
};

const bench::Row row{"recycled-list",
                     [] {
                       static SongList songs(5000);
                       return songs.scroll();
                     },
                     [] {
                       static SongList songs(50);
                       return songs.scroll();
                     }};

}  // namespace
}  // namespace dance
