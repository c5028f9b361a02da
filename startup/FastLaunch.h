#pragma once

/// Before anything else of the program runs: what takes a tenth of a second each off the way to the menu.
void PrepareFastLaunch();
