#include "party/request_services.h"

#include "party/orb_events.h"
#include "party/party.h"
#include "state/request.h"

void menu_svc_run_request() {
    switch (app_mode_request) {
    case REQ_ORBS_STASH_ALL: inv_orbs_stash_all(); break;
    case REQ_ORBS_RETURN_ALL: inv_orbs_return_all(); break;
    case REQ_MEMBER_UNEQUIP: party_char_unequip_all(app_mode_request_arg); break;
    case REQ_SCALE_HP: party_scale_hp(); break;
    case REQ_ORB_SET_CHECK: inv_orb_set_check(app_mode_request_arg); break;
    case REQ_ORB_SET_EXCHANGE: inv_orb_set_exchange(app_mode_request_arg); break;
    case REQ_LEVELS_TO_VARS: party_levels_to_vars(); break;
    default: break;
    }
    party_changed();  // else, for one, the next step's regeneration writes the old HP back
}
