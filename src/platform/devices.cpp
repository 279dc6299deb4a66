#include "platform/devices.h"

#include <utility>
#include <vector>

#include "platform/clock.h"
#include "platform/host.h"

namespace {

struct EventBuffer {
    bool acquired = false;
    bool overflowed = false;
    size_t size = 0;
    std::vector<DeviceEvent> events;
};

EventBuffer keyboard_buffer, mouse_buffer;
uint32_t last_sequence = 0;
KeyboardState keys{};
KeyboardState keys_tapped{};  // gone down since the last read
MouseState mouse;
std::function<void()> read_watcher;

EventBuffer& buffer_of(Device device) { return device == Device::Keyboard ? keyboard_buffer : mouse_buffer; }

// The game has loops that read the devices without taking window messages, so every read looks for news itself.
EventBuffer& fresh_buffer_of(Device device) {
    host_pump_events();
    return buffer_of(device);
}

void note_event(uint32_t object, int32_t data, EventBuffer& buffer) {
    if (!buffer.acquired) return;
    if (buffer.events.size() < buffer.size)
        buffer.events.push_back({object, data, clock_ms(), ++last_sequence});
    else
        buffer.overflowed = true;
}

}  // namespace

void device_acquire(Device device, size_t buffer_size) {
    EventBuffer& buffer = buffer_of(device);
    buffer.acquired = true;
    buffer.size = buffer_size;
    buffer.events.reserve(buffer_size);
}

void device_unacquire(Device device) { buffer_of(device) = {}; }

std::optional<DeviceEvent> device_next_event(Device device) {
    EventBuffer& buffer = fresh_buffer_of(device);
    buffer.overflowed = false;
    if (buffer.events.empty()) return std::nullopt;
    DeviceEvent event = buffer.events.front();
    buffer.events.erase(buffer.events.begin());
    return event;
}

int device_event_count(Device device) { return static_cast<int>(fresh_buffer_of(device).events.size()); }

int device_flush(Device device) {
    int count = device_event_count(device);
    buffer_of(device).events.clear();
    buffer_of(device).overflowed = false;
    return count;
}

bool device_overflowed(Device device) { return fresh_buffer_of(device).overflowed; }

std::optional<KeyboardState> keyboard_state() {
    if (read_watcher) read_watcher();
    if (!fresh_buffer_of(Device::Keyboard).acquired) return std::nullopt;
    KeyboardState state = std::exchange(keys_tapped, {});
    for (size_t key = 0; key < state.size(); key++) state[key] |= keys[key];
    return state;
}

std::optional<MouseState> mouse_state() {
    if (!fresh_buffer_of(Device::Mouse).acquired) return std::nullopt;
    return std::exchange(mouse, MouseState{.buttons = mouse.buttons});
}

void keyboard_feed(uint8_t scan_code, bool down) {
    uint8_t state = down ? DEVICE_DOWN : 0;
    if (scan_code == 0 || keys[scan_code] == state) return;
    keys[scan_code] = state;
    keys_tapped[scan_code] |= state;
    note_event(scan_code, state, keyboard_buffer);
}

void mouse_feed(MouseObject object, int32_t data) {
    if (object >= MOUSE_BUTTON_0) {
        mouse.buttons[object - MOUSE_BUTTON_0] = static_cast<uint8_t>(data);
    } else {
        if (data == 0 || !mouse_buffer.acquired) return;
        (object == MOUSE_X ? mouse.x : object == MOUSE_Y ? mouse.y : mouse.wheel) += data;
    }
    note_event(object, data, mouse_buffer);
}

void keyboard_watch_reads(std::function<void()> watcher) { read_watcher = std::move(watcher); }
