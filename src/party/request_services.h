// The party services that a field script can ask for.
#pragma once

void menu_svc_orbs_stash_all();
void menu_svc_orbs_return_all();
void menu_svc_member_unequip(int character);
void menu_svc_scale_hp();
void menu_svc_orb_set_check(int set);
void menu_svc_orb_set_exchange(int set);

// Runs the service above that the pending request names, if it names one.
void menu_svc_run_request();

// These two run inside the menu module.
void menu_svc_member_stash(int character);
void menu_svc_member_restore(int character);
