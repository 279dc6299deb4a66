// While one of these exists, the system refuses to start a thread.
#pragma once

#include <pthread.h>

#include <cstddef>

class NoThreads {
public:
    NoThreads() {
        pthread_getattr_default_np(&usual_);
        pthread_attr_t impossible;
        pthread_attr_init(&impossible);
        pthread_attr_setstacksize(&impossible, size_t{1} << 60);
        pthread_setattr_default_np(&impossible);
    }
    NoThreads(const NoThreads&) = delete;
    ~NoThreads() { pthread_setattr_default_np(&usual_); }

private:
    pthread_attr_t usual_;
};
