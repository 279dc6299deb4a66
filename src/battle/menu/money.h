// The window in which the player says how many coins to scatter.
#pragma once

inline int bmenu_money_amount = 0;

void bmw_money_open();
void bmw_money_update();
