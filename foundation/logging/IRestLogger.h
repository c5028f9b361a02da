#pragma once

#include "engine/log/IRestLogger.h" // The match engine logs too, and stands below this folder.
