import Engine

// What a tab of the menu stands on.
PageBackground {}
