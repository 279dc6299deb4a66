// A party member's final numbers, and the party's rates.
#pragma once

// With exactly so many HP a member fights like one possessed. The luck is spent with the battle, and leaves him 1.
constexpr int LUCKY_HP = 7777;

// Finishes what party_member_recompute began, and must follow it every time. An empty row is passed over.
void btl_member_stats_recompute(int row);
void btl_party_rates_compute();
