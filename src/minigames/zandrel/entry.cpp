#include "minigames/zandrel/entry.h"

#include "state/save_vars.h"

namespace {

constexpr int RICH_PROGRESS = 1000;
constexpr size_t NAME_LENGTH = 6;

// Within VAR_ZANDREL.
constexpr size_t NO_BETTING_AT = 0x08, RIDES_AT = 0x09, MIRROR_AT = 0x16, PLACE_AT = 0x19, STAMINA_AT = 0x1A,
                 PRIZE_AT = 0x1C;

std::span<uint8_t> race_bytes() { return save_var_bytes(VAR_ZANDREL); }

}  // namespace

ZanEntry zan_entry_read() {
    if (race_bytes()[NO_BETTING_AT]) race_bytes()[RIDES_AT] = 0xFF;

    ZanEntry entry = {.rich = save_var(VAR_STORY_PROGRESS) >= RICH_PROGRESS};
    ZanAbilities& bird = entry.abilities;
    ByteReader in(race_bytes());
    const ByteView name = in.bytes(NAME_LENGTH);
    entry.name.assign(name.begin(), name.end());
    entry.name.push_back(TEXT_END);
    const int look = in.u8();
    entry.rider_look = look < ZAN_RIDER_LOOKS ? look : 0;
    entry.short_course = in.u8();
    entry.with_betting = !in.u8();
    entry.player_rides = in.u8();
    bird.dash_speed = in.s16();
    bird.top_speed = in.s16();
    bird.acceleration = in.u8();
    bird.cooperation = in.u8();
    bird.intelligence = in.u8();
    entry.kind = std::min<int>(in.u8(), ZAN_KINDS - 1);
    bird.temper = in.u8();
    in.seek(MIRROR_AT);
    entry.mirror_race = in.u8();
    entry.race_class = std::min<int>(in.u8(), ZAN_CLASSES - 1);
    in.seek(STAMINA_AT);
    bird.max_stamina = in.u16();
    return entry;
}

void zan_place_store(int place) { race_bytes()[PLACE_AT] = uint8_t(place - 1); }
void zan_prize_store(int code) { race_bytes()[PRIZE_AT] = uint8_t(code); }
