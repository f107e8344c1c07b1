// Messages in the files of earlier clients, which kept their objects whole: mails, and the senders of chat lines.
#pragma once
#include "data/records/structure.h"
#include "foundation/bytes/nrbf.h"

namespace dance {

/// Fills a structure from the object that was stored for it. What the object lacks stays as it is.
void restore(Structure& structure, const nrbf::Graph& graph, const nrbf::Node& object);

}  // namespace dance
