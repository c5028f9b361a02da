// The library holds resources alone; a library without code cannot be linked.
void TolvarAssets() {}
