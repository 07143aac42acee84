/*
 * Sends one clip to be transcribed and reports how the attempt went. The time limit grows with the
 * length of the clip. While the call runs, it notes when the upload and the inference begin, and
 * `report` makes durations of these marks. Each attempt is reported once, as a success or a
 * failure, before the text is returned or the error thrown.
 */
import { withTimeout } from "#shared/helpers/values/withTimeout.ts"
import { trackUnsafe } from "../../../base/telemetry/index.ts"
import { ApiRequestError, type Fetch, toApiError } from "../../../service/account/index.ts"
import {
  AudioUploadRefused,
  type RecordingClient,
  transcribeAudioViaMainWithoutTimeout
} from "../../unsaved-meetings/index.ts"
import type { DictatedClip } from "../history/DictationHistory.ts"
import { type DictationMode, outcomeProperties } from "./outcomeProperties.ts"
import { toTranscriptionFailed } from "./TranscriptionFailed.ts"

/** Somebody looks at it all the while. Afterwards they can ask again. */
const LONGEST_WAIT_MS = 45_000
/** Ten minutes of sound take longer on a slow line, each time that they are tried. */
const WAIT_PER_MS = 0.2

export interface DictationToTranscribe extends DictatedClip {
  readonly id: string
  readonly mode: DictationMode
  readonly startDelayMs: number | null
}

export interface ServiceForDictation {
  readonly client: RecordingClient
  /** Reaches the storage. */
  readonly fetch: Fetch
}

/** Has the service make a text of it: an empty one when nobody says a word. Fails with `TranscriptionFailed`. */
export async function transcribeDictation(
  { id, mode, bytes, durationMs, startDelayMs }: DictationToTranscribe,
  { client, fetch }: ServiceForDictation
): Promise<string> {
  const start = performance.now()
  // When each step began, by the clock of `performance`. A step that was never reached stays
  // undefined.
  const steps: { upload?: number; inference?: number } = {}
  const report = (text: string, failure?: ReturnType<typeof toTranscriptionFailed>): void => {
    const end = performance.now()
    // A mark that is missing counts as the end. If the upload begins after 300 ms and fails at
    // 1000 ms, the wait for the address is 300, the upload 700 and the inference null.
    const since = (from = end, to = end): number => Math.round(to - from)
    const attempt = {
      mode,
      recordingId: id,
      recordingDurationMs: durationMs,
      startDelayMs,
      transcriptionDurationMs: since(start),
      uploadUrlWaitMs: since(start, steps.upload),
      uploadDurationMs: steps.upload === undefined ? null : since(steps.upload, steps.inference),
      inferenceDurationMs: steps.inference === undefined ? null : since(steps.inference),
      clipBytes: bytes.length,
      transcriptLength: text.length
    }
    // An empty text is a success too, reported as "silent". `errorCode` is left out when the
    // failure has no status.
    const result = failure
      ? {
          status: "error" as const,
          outcome: "failed" as const,
          errorType: failure.reason,
          ...(failure.status !== undefined && { errorCode: failure.status })
        }
      : {
          status: "success" as const,
          outcome: text ? ("transcribed" as const) : ("silent" as const)
        }
    trackUnsafe("dictation.done", outcomeProperties(attempt, result))
  }
  try {
    const clip = { filename: `${id}.webm`, audioBuffer: bytes, recordingId: id }
    // For ten minutes of sound, 45 000 + 600 000 * 0.2 = 165 000 ms.
    const { transcript } = await withTimeout(
      LONGEST_WAIT_MS + durationMs * WAIT_PER_MS,
      transcribeAudioViaMainWithoutTimeout(client, clip, fetch, {
        diarize: false,
        onStep: (step) => void (steps[step] = performance.now())
      })
    )
    // Trimmed before it is reported, so a transcript of mere whitespace counts as silent.
    const text = transcript.trim()
    report(text)
    return text
  } catch (cause) {
    // A refused upload carries its own status. It is handed on in an `ApiRequestError`, so that
    // `toTranscriptionFailed` finds the reason by it.
    const error =
      cause instanceof AudioUploadRefused
        ? new ApiRequestError({ cause, status: cause.status })
        : toApiError(cause)
    const failure = toTranscriptionFailed(error)
    report("", failure)
    throw failure
  }
}
