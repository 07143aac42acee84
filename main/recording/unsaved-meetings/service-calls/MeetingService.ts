/*
 * Starts meetings, passes on recording consent and asks whether a meeting has ended, turning
 * failures into plain values so that callers need no catch. The first two go through guard, which
 * puts a time limit on the call and gives back either the answer marked success: true or an error
 * message with a code. classifyClosingWords has its own catch and answers null instead. A timeout
 * ends only the waiting: the call gets no signal to stop, so the service may still carry it out.
 */
import type { MeetingStart } from "#shared/service/meetingNotes.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import {
  setMeetingRecordingConsentCall,
  startMeetingCall,
  type RecordingClient,
  type StartedMeeting
} from "./meetingCalls.ts"
import { withOperationTimeout } from "./operationTimeout.ts"
import { toDesktopApiError } from "./toDesktopApiError.ts"

/**
 * Covers the whole call, with its repeats and the pauses between them, since the retry link works
 * inside the promise that is timed.
 */
const CREATE_MEETING_TIMEOUT_MS = 15_000
const CHECK_TIMEOUT_MS = 10_000

const log = getLogger("recording")

export type Guarded<Answer> =
  | ({ readonly success: true } & Answer)
  | { readonly success: false; readonly error: string; readonly code: string | null }

/** Calls that never fail and never take long: whoever records doesn't wait for the service. */
export class MeetingService {
  readonly #client: RecordingClient

  constructor(client: RecordingClient) {
    this.#client = client
  }

  async startMeeting(start: MeetingStart): Promise<Guarded<StartedMeeting>> {
    log.info("Sending meeting start", { meetingId: start.id })
    const answer = await guard(
      "Starting the meeting failed",
      { meetingId: start.id },
      {
        operation: () => startMeetingCall(this.#client, start),
        timeoutMs: CREATE_MEETING_TIMEOUT_MS,
        timeoutMessage: "Start meeting timeout"
      }
    )
    if (answer.success) {
      const { meetingId, owner } = answer
      log.info("Meeting started", { meetingId, hasOwner: owner !== null })
    }
    return answer
  }

  async setMeetingRecordingConsent(consent: {
    readonly meetingId: string
    readonly hasConsent: boolean
  }): Promise<Guarded<{ readonly hasRecordingTrainingConsent: boolean }>> {
    const { meetingId } = consent
    log.info("Sending meeting recording consent", consent)
    const answer = await guard("Setting the meeting recording consent failed", consent, {
      operation: () => setMeetingRecordingConsentCall(this.#client, consent),
      timeoutMs: CREATE_MEETING_TIMEOUT_MS,
      timeoutMessage: "Set meeting recording consent timeout"
    })
    if (answer.success) {
      const { hasRecordingTrainingConsent } = answer
      log.info("Meeting recording consent set", { meetingId, hasRecordingTrainingConsent })
    }
    return answer
  }

  /** Whether people said goodbye. Null when the service doesn't say. */
  async classifyClosingWords(transcript: string): Promise<boolean | null> {
    // The call below carries no recording context, so the recording retry link doesn't repeat it:
    // one failed attempt already gives null.
    try {
      const { ended } = await withOperationTimeout({
        operation: () => this.#client.meetingNotes.classifyClosingWords.mutate({ transcript }),
        timeoutMs: CHECK_TIMEOUT_MS,
        timeoutMessage: "Meeting end check timeout"
      })
      return ended
    } catch (error) {
      log.warn("Meeting end check failed", { error: toDesktopApiError(error) })
      return null
    }
  }
}

async function guard<Answer extends object>(
  failure: string,
  details: Readonly<Record<string, unknown>>,
  call: Parameters<typeof withOperationTimeout<Answer>>[0]
): Promise<Guarded<Answer>> {
  try {
    // An answer { meetingId: "m1", owner: null } becomes { success: true, meetingId: "m1", owner:
    // null }. The answer is spread last, so its type must not have a success field of its own.
    return { success: true, ...(await withOperationTimeout(call)) }
  } catch (cause) {
    const error = toDesktopApiError(cause)
    log.warn(failure, { ...details, error })
    // A timeout arrives as a plain Error, which has no code, so code is null. Only an error from
    // the tRPC client can bring one.
    return { success: false, error: error.message, code: error.code ?? null }
  }
}
