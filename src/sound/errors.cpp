#include "sound/errors.h"

#include <span>

#include "engine/log.h"

namespace {

struct ResultText {
    uint32_t result;
    const char* text;
};

constexpr ResultText BUFFER_RESULTS[] = {
    {0x8878000A,
     "The request failed because resources, such as a priority level, were already in use by another caller."},
    {0x8878001E, "The control (volume, pan, and so forth) requested by the caller is not available."},
    {0x88780032, "This function is not valid for the current state of this object."},
    {0x88780046, "The caller does not have the priority level required for the function to succeed."},
    {0x88780064, "The specified wave format is not supported."},
    {0x88780078, "No sound driver is available for use."},
    {0x88780082, "The object is already initialized."},
    {0x88780096, "The buffer memory has been lost and must be restored."},
    {0x887800A0, "Another application has a higher priority level, preventing this call from succeeding"},
    {0x887800AA,
     "The IDirectSound::Initialize method has not been called or has not been called successfully before other methods "
     "were called."},
    {0x80040110, "The object does not support aggregation."},
    {0x80004001, "The function called is not supported at this time."},
    {0x80004002, "The requested COM interface is not available."},
    {0x80004005, "An undetermined error occurred inside the DirectSound subsystem."},
    {0x80070057, "An invalid parameter was passed to the returning function."},
    {0x8007000E, "The DirectSound subsystem could not allocate sufficient memory to complete the caller's request."},
};

constexpr ResultText MULTIMEDIA_RESULTS[] = {
    {0, "No error."},
    {1, "unspecified error"},
    {2, "The specified device identifier is out of range."},
    {3, "driver failed enable"},
    {4, "The specified resource is already allocated."},
    {5, "The specified handle is invalid."},
    {6, "no device driver present"},
    {7, "The system is unable to allocate resources."},
    {8, "The function is not supported."},
    {9, "error value out of range"},
    {10, "At least one flag is invalid."},
    {11, "At least one parameter is invalid."},
    {12, "handle being used simultaneously on another thread (eg callback)"},
    {13, "specified alias not found"},
    {14, "bad registry database"},
    {15, "registry key not found"},
    {16, "registry read error"},
    {17, "registry write error"},
    {18, "registry delete error"},
    {19, "registry value not found"},
    {20, "driver does not call DriverCallback"},
    {65, "The buffer pointed to by lpMidiOutHdr is still in the queue."},
    {68, "No MIDI port was found. This error occurs only when the mapper is opened."},
    {512, "The requested operation cannot be performed."},
    {513, "The conversion stream cannot be closed because an asynchronous conversion is still in progress."},
    {514, "The stream header specified in pash is currently not prepared by the acmStreamPrepareHeader function."},
};

const char* text_of(uint32_t result, std::span<const ResultText> table) {
    for (const ResultText& entry : table) {
        if (entry.result == result) return entry.text;
    }
    return "Unrecognized error value.";
}

}  // namespace

const char* snd_ds_error_text(uint32_t result) { return text_of(result, BUFFER_RESULTS); }
const char* snd_mm_error_text(uint32_t result) { return text_of(result, MULTIMEDIA_RESULTS); }

bool snd_ds_check(uint32_t result, std::source_location where) {
    if (result == 0) return true;
    eng_log("DIRECT SOUND ERROR\n");
    eng_log("   ERROR: %s in FILE %s LINE %d \n", snd_ds_error_text(result), where.file_name(), int(where.line()));
    return false;
}

bool snd_mm_check(uint32_t result, std::source_location where) {
    if (result == 0) return true;
    eng_log("MULTIMEDIA ERROR: %s in FILE %s LINE %d \n", snd_mm_error_text(result), where.file_name(),
            int(where.line()));
    return false;
}
