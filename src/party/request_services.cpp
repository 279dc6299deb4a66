#include "party/request_services.h"

#include "party/orb_events.h"
#include "party/party.h"
#include "state/request.h"

void menu_svc_orbs_stash_all() { inv_orbs_stash_all(); }
void menu_svc_orbs_return_all() { inv_orbs_return_all(); }
void menu_svc_member_unequip(int character) { party_char_unequip_all(character); }
void menu_svc_member_stash(int character) { party_char_stash(character); }
void menu_svc_member_restore(int character) { party_char_restore(character); }
void menu_svc_scale_hp() { party_scale_hp(); }
void menu_svc_orb_set_check(int set) { inv_orb_set_check(set); }
void menu_svc_orb_set_exchange(int set) { inv_orb_set_exchange(set); }

void menu_svc_run_request() {
    switch (app_mode_request) {
    case REQ_ORBS_STASH_ALL: menu_svc_orbs_stash_all(); break;
    case REQ_ORBS_RETURN_ALL: menu_svc_orbs_return_all(); break;
    case REQ_MEMBER_UNEQUIP: menu_svc_member_unequip(app_mode_request_arg); break;
    case REQ_SCALE_HP: menu_svc_scale_hp(); break;
    case REQ_ORB_SET_CHECK: menu_svc_orb_set_check(app_mode_request_arg); break;
    case REQ_ORB_SET_EXCHANGE: menu_svc_orb_set_exchange(app_mode_request_arg); break;
    case REQ_LEVELS_TO_VARS: party_levels_to_vars(); break;
    default: break;
    }
    party_changed();  // else, for one, the next step's regeneration writes the old HP back
}
