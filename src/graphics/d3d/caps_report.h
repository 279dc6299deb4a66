// What the display and the 3-D device say they can do: reports for the log, and the little that the driver acts on.
#pragma once

#include "platform/video/caps.h"

struct EngineContext;

// The kinds of alpha blending that a device does with triangles.
enum AlphaCaps : uint32_t { ALPHA_FLAT = 1, ALPHA_GOURAUD = 2, ALPHA_STIPPLED = 4 };
uint32_t d3d_caps_alpha_summary(const D3DDeviceDesc& desc);

// The requested depth if `supported` (DDBD_*) has it, else the first of 16, 32, 8 and 24 that it has, else 0.
int d3d_depth_choose(uint32_t supported, int requested = 0);

void d3d_caps_log_surface(uint32_t caps);
void d3d_caps_log_ddraw(const DDCaps& caps);
void d3d_caps_log_device(const D3DDeviceDesc& desc, EngineContext& ctx);  // even while the log is switched off
