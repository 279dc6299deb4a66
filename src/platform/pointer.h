// The mouse's pointer in the window. For the main thread only.
#pragma once

// A captured pointer is hidden and can't leave the window, and the mouse's movement is reported without end.
void window_capture_pointer(bool on);
