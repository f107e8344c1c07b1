/*
 * Lays out children as a grid in two passes: it first measures the visible ones to find the size
 * of each column and row, then moves them. Update runs this on request or when children have gone,
 * and a request made while the table is hidden stays open until it appears.
 */
#include "widgets/table_layout.h"

#include "engine/leaving.h"
#include "widgets/events/bounds.h"

namespace dance {

void TableLayout::Reposition() {
  if (!owner().get_activeInHierarchy()) return void(repositionNow = true);  // waits until the table appears
  const auto children = stayingChildren(owner());
  // Hidden children count too, since Update compares this with the number of children, not of
  // cells.
  laidOut_ = children.size();
  struct Cell {
    Transform& at;
    glm::vec2 topLeft, size;  // topLeft is relative to the child's position; y points down
  };
  std::vector<Cell> cells;
  for (auto* child : children) {
    if (!child->get_activeSelf()) continue;
    Transform& at = *child->get_transform();
    const Vector3 place = at.get_localPosition(), empty;
    const Bounds room = widgetBounds(*get_transform(), *child);
    const Vector3 min = room.get_min(), max = room.get_max();
    if (room.get_size() == empty)
      cells.push_back({at, {}, {}});
    else
      cells.push_back({at, {min.x - place.x, place.y - max.y}, {max.x - min.x, max.y - min.y}});
  }
  // At least 1, as it is a divisor below even when there are no cells.
  const std::size_t inRow = columns > 0 ? std::size_t(columns) : std::max(cells.size(), std::size_t(1));
  // The number of rows is rounded up: five cells with two in a row need three.
  std::vector<float> widths(std::min(inRow, cells.size())), heights((cells.size() + inRow - 1) / inRow);
  for (std::size_t i = 0; i < cells.size(); ++i) {
    float &width = widths[i % inRow], &height = heights[i / inRow];
    width = std::max(width, cells[i].size.x);
    height = std::max(height, cells[i].size.y);
  }
  glm::vec2 corner(0);
  for (std::size_t i = 0; i < cells.size(); ++i) {
    const auto& [at, topLeft, size] = cells[i];
    // Taking off topLeft allows for the pivot: a child 100 wide around its own position has -50
    // there, and so is placed at 50 plus the padding.
    const glm::vec2 to = corner + glm::vec2(padding) - topLeft;
    at.set_localPosition({to.x, -to.y, at.get_localPosition().z});
    corner.x += widths[i % inRow] + 2 * padding.x;
    if ((i + 1) % inRow == 0) corner = {0, corner.y + heights[i / inRow] + 2 * padding.y};
  }
}

void TableLayout::Update() {
  // The request is cleared before the call, because Reposition sets it again if the table is
  // hidden.
  if (std::exchange(repositionNow, false) || owner().children().size() < laidOut_) Reposition();
}

MEMBERS(TableLayout) { return {FIELD(columns), FIELD(padding), FIELD(repositionNow), CARRIED(laidOut_), METHOD(Reposition)}; }

}  // namespace dance
