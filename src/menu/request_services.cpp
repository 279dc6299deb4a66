// The party services that a field script can ask for without opening a menu.
#include "menu/orb_events.h"
#include "menu/party.h"
#include "state/request.h"

void menu_svc_orbs_stash_all() { inv_orbs_stash_all(); }
void menu_svc_orbs_return_all() { inv_orbs_return_all(); }
void menu_svc_member_unequip(int character) { party_char_unequip_all(character); }
void menu_svc_member_stash(int character) { party_char_stash(character); }
void menu_svc_member_restore(int character) { party_char_restore(character); }
void menu_svc_scale_hp() { party_scale_hp(); }
void menu_svc_orb_set_check(int set) { inv_orb_set_check(set); }
void menu_svc_orb_set_exchange(int set) { inv_orb_set_exchange(set); }

// Runs the request set in app_mode_request; the argument counts only for the cases that pass it
// on. The function itself doesn't clear the request, so a second call runs it again. Stashing and
// restoring a member have no case here, and a request without a case does nothing.
void menu_svc_run_request() {
    switch (app_mode_request) {
    case REQ_ORBS_STASH_ALL: return menu_svc_orbs_stash_all();
    case REQ_ORBS_RETURN_ALL: return menu_svc_orbs_return_all();
    case REQ_MEMBER_UNEQUIP: return menu_svc_member_unequip(app_mode_request_arg);
    case REQ_SCALE_HP: return menu_svc_scale_hp();
    case REQ_ORB_SET_CHECK: return menu_svc_orb_set_check(app_mode_request_arg);
    case REQ_ORB_SET_EXCHANGE: return menu_svc_orb_set_exchange(app_mode_request_arg);
    // Called directly, as it has no menu_svc wrapper above.
    case REQ_LEVELS_TO_VARS: return party_levels_to_vars();
    default: return;
    }
}
