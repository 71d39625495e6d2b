#pragma once
#include "engine/Geometry.h"
#include "engine/Raster.h"

namespace engine {

// Draws a part of the scene off screen. It has the window's resolution, at which all rasters exist already.
Raster snapshot(const Rect& area);

}
