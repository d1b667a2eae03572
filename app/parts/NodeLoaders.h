#pragma once

namespace talvek {

// Makes every node and part that layouts name known to the layout reader. Once, at launch, before the first layout.
void register_node_loader();

}  // namespace talvek
