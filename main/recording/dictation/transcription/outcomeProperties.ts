/** How a dictation began. */
export type DictationMode = "hold" | "hands_free" | "retry"

/** What was measured of one attempt to make a text of a clip. Null where it didn't come that far. */
export interface TranscriptionAttempt {
  readonly mode: DictationMode
  readonly recordingId: string
  readonly recordingDurationMs: number
  /** From the press to the first sound. */
  readonly startDelayMs: number | null
  readonly transcriptionDurationMs: number
  readonly uploadUrlWaitMs: number | null
  readonly uploadDurationMs: number | null
  readonly inferenceDurationMs: number | null
  readonly clipBytes: number
  readonly transcriptLength: number
}

export interface AttemptResult {
  readonly status: "success" | "error"
  readonly outcome: "transcribed" | "silent" | "failed"
  readonly errorType?: string
  readonly errorCode?: string | number
}

/** What is reported of an attempt: nothing of what was said. */
export const outcomeProperties = (attempt: TranscriptionAttempt, result: AttemptResult) => ({
  status: result.status,
  outcome: result.outcome,
  mode: attempt.mode,
  recording_id: attempt.recordingId,
  recording_duration_ms: attempt.recordingDurationMs,
  start_delay_ms: attempt.startDelayMs,
  transcription_duration_ms: attempt.transcriptionDurationMs,
  upload_url_wait_ms: attempt.uploadUrlWaitMs,
  upload_duration_ms: attempt.uploadDurationMs,
  inference_duration_ms: attempt.inferenceDurationMs,
  clip_bytes: attempt.clipBytes,
  transcript_length: attempt.transcriptLength,
  error_type: result.errorType ?? null,
  error_code: result.errorCode ?? null,
  is_onboarding: false
})
