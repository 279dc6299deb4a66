// The status screen: three pages on a member. It changes nothing.
#pragma once

enum StatusPage : int { STATUS_PAGE_MAIN, STATUS_PAGE_ELEMENTS, STATUS_PAGE_STATUSES, STATUS_PAGES };

struct StatusScreen {
    StatusPage page = STATUS_PAGE_MAIN;
    int member = 0;  // a party row
};
inline StatusScreen status_screen;
