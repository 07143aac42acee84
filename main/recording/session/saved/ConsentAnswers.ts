/*
 * Keeps consent answers in the settings store and sends those of the active account one by one
 * until the service has taken or finally refused them. The stored list is the queue: `add` writes
 * to it, and `#send` reads it and strikes out what is settled. A change of identity or a new
 * answer aborts the round that is running, drops its timer and begins another from the list.
 */
import { z } from "zod"
import { isSameAccount, type AccountIdentity } from "#shared/desktop/account/index.ts"
import { computeBackoffDelay } from "#shared/helpers/retry/index.ts"
import type { SettingsStore } from "../../../base/settings/index.ts"
import type { MeetingService } from "../../unsaved-meetings/index.ts"
import type { RecordingConsent } from "./ArtifactDecisions.ts"

const KEY = "recordingConsentAnswers"
const RETRY = { baseMs: 5000, capMs: 10 * 60_000, jitter: "equal" } as const
/** The service won't take it, however often it is asked. */
const finalRefusals: ReadonlySet<string | null> = new Set(["NOT_FOUND", "FORBIDDEN", "BAD_REQUEST"])

const answer = z.object({
  meetingId: z.string(),
  hasConsent: z.boolean(),
  owner: z.object({ userId: z.string(), organizationId: z.string(), workspaceId: z.string() })
})
/**
 * A missing or malformed value reads as an empty list. The array is parsed as a whole, so one bad
 * entry empties it.
 */
const stored = z.array(answer).catch([])
type Answer = z.infer<typeof answer>

interface ConsentAnswersOptions {
  readonly settings: Pick<SettingsStore, "getSetting" | "setSetting">
  readonly openService: (
    owner: AccountIdentity,
    signal: AbortSignal
  ) => Pick<MeetingService, "setMeetingRecordingConsent">
}

/** What people have said about the sound of their meetings. It is kept, and sent until the service has taken it. */
export class ConsentAnswers {
  readonly #options: ConsentAnswersOptions
  #identity: AccountIdentity | null = null
  #sending = new AbortController()
  #timer: NodeJS.Timeout | undefined
  #attempts = 0

  constructor(options: ConsentAnswersOptions) {
    this.#options = options
  }

  setActiveIdentity(identity: AccountIdentity | null): void {
    this.stop()
    this.#identity = identity
    void this.#send()
  }

  add(consent: RecordingConsent): void {
    // A newer answer takes the place of the older one, so this keeps one per meeting.
    const others = this.#answers.filter(({ meetingId }) => meetingId !== consent.meetingId)
    this.#write([...others, consent])
    this.#restart()
    void this.#send()
  }

  stop(): void {
    this.#restart()
    this.#identity = null
  }

  #restart(): void {
    this.#sending.abort()
    this.#sending = new AbortController()
    clearTimeout(this.#timer)
    this.#attempts = 0
  }

  get #answers(): readonly Answer[] {
    return stored.parse(this.#options.settings.getSetting(KEY))
  }

  #write(answers: readonly Answer[]): void {
    this.#options.settings.setSetting(KEY, answers)
  }

  async #send(): Promise<void> {
    const identity = this.#identity
    const { signal } = this.#sending
    if (!identity) return
    const own = this.#answers.filter(({ owner }) => isSameAccount(owner, identity))
    if (own.length === 0) return
    const service = this.#options.openService(identity, signal)
    for (const { meetingId, hasConsent } of own) {
      const result = await service.setMeetingRecordingConsent({ meetingId, hasConsent })
      // Must come before the result is used: `add` may have stored another answer for this meeting
      // during the wait, and the removal below goes by `meetingId` alone.
      if (signal.aborted) return
      // A code outside the set, null included, ends the round, and the answers after it wait too.
      if (!result.success && !finalRefusals.has(result.code)) {
        this.#sendLater()
        return
      }
      this.#write(this.#answers.filter((one) => one.meetingId !== meetingId))
    }
  }

  #sendLater(): void {
    // Only `#restart` sets this back to 0, not an answer that got through.
    this.#attempts += 1
    const delayMs = computeBackoffDelay(this.#attempts, RETRY)
    this.#timer = setTimeout(() => void this.#send(), delayMs)
  }
}
