/*
 * Reports a failed transcription by the error's name, or by its typeof when no Error was thrown,
 * together with its HTTP status.
 */
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import { getErrorHttpStatus } from "#shared/helpers/retry/index.ts"
import { track } from "../../../base/telemetry/index.ts"

/** Nothing of what was said goes with it. */
export function trackTranscriptionError(error: unknown): void {
  track(TrackingEventName.AUDIO_TRANSCRIPTION_ERROR, {
    error_name: error instanceof Error ? error.name : typeof error,
    status: getErrorHttpStatus(error)
  })
}
