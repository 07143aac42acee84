/*
 * Puts one question at a time about the use of a meeting's sound, each with a default taken from
 * the consent already known. A request shows the question and starts a timer; an answer with the
 * same id closes it, while the timer, a newer question or a caller settles it by default. Consent
 * is sent only where the answer departs from the default, so silence sends nothing. A question
 * that got its default is remembered, so that a late exclusion still counts.
 */
import { randomUUID } from "node:crypto"
import type { AccountIdentity } from "#shared/desktop/account/index.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import type { RecordingTrainingConsent } from "../../unsaved-meetings/index.ts"

export const RECORDING_ARTIFACT_DECISION_OUTCOME = { KEEP: "keep", EXCLUDE: "exclude" } as const
export type DecisionOutcome =
  (typeof RECORDING_ARTIFACT_DECISION_OUTCOME)[keyof typeof RECORDING_ARTIFACT_DECISION_OUTCOME]

const { KEEP, EXCLUDE } = RECORDING_ARTIFACT_DECISION_OUTCOME
const RECORDING_ARTIFACT_DECISION_PROMPT_FALLBACK_TIMEOUT_MS = 2 * 60_000

const log = getLogger("recording")

interface DecidedMeeting {
  readonly meetingId: string
  /** They may be elsewhere by the time they answer. */
  readonly owner: AccountIdentity
}

export interface ArtifactDecision extends DecidedMeeting {
  /**
   * Ties an answer to its question, so one meant for an earlier question cannot settle the present
   * one.
   */
  readonly decisionId: string
  readonly defaultOutcome: DecisionOutcome
}

export interface RecordingConsent extends DecidedMeeting {
  readonly hasConsent: boolean
}

export interface DecisionAnswer {
  readonly decisionId: string
  readonly outcome: DecisionOutcome
  readonly reason: string
}

export interface DecisionHost {
  /** Null takes the question away again. */
  readonly showArtifactDecision: (decision: ArtifactDecision | null) => void
  readonly sendConsent: (consent: RecordingConsent) => void
}

/** Asks whether the sound of a meeting may help to make the service better. One question at a time. */
export class ArtifactDecisions {
  readonly #host: DecisionHost
  /**
   * The timer is kept with its question, so that an answer can stop it.
   */
  #pendingRecordingArtifactDecision:
    | (ArtifactDecision & { readonly timer: NodeJS.Timeout })
    | null = null
  /** It has got its default. Whoever answers late may still take the sound back. */
  #unansweredRecordingArtifactDecision: ArtifactDecision | null = null

  constructor(host: DecisionHost) {
    this.#host = host
  }

  requestRecordingArtifactDecisionPromptIfNeeded({
    meetingId,
    owner,
    hasAudio,
    consent
  }: DecidedMeeting & {
    readonly hasAudio: boolean
    readonly consent: RecordingTrainingConsent | null
  }): void {
    const defaultOutcome = getRecordingArtifactDecisionDefaultOutcome(consent)
    const details = { meetingId, ...consent }
    // Missing sound is named as the reason first, even where no consent was reported either.
    if (!hasAudio || !defaultOutcome) {
      const reason = !hasAudio
        ? "no_audio"
        : consent === null
          ? "consent_not_reported"
          : "sharing_not_allowed"
      log.info("Recording artifact decision prompt not requested", { ...details, reason })
      return
    }
    log.info("Recording artifact decision prompt requested", { ...details, defaultOutcome })
    this.#requestRecordingArtifactDecisionPrompt({ meetingId, owner }, defaultOutcome)
  }

  resolveRecordingArtifactDecision(answer: DecisionAnswer): void {
    const pending = this.#pendingRecordingArtifactDecision
    // With no question open this compares undefined with the id, so the answer also takes the late
    // path.
    if (pending?.decisionId !== answer.decisionId) {
      this.#applyLateRecordingArtifactDecision(answer)
      return
    }
    clearTimeout(pending.timer)
    // Cleared before the host is called. The same answer given twice then finds nothing open and
    // is ignored.
    this.#pendingRecordingArtifactDecision = null
    this.#host.showArtifactDecision(null)
    const { meetingId, owner, defaultOutcome } = pending
    const { outcome, reason } = answer
    const isException = outcome !== defaultOutcome
    const details = { meetingId, outcome, reason, defaultOutcome, isException }
    log.info("Recording artifact decision applied", details)
    // Default keep and answer exclude sends false; default exclude and answer keep sends true. An
    // answer equal to the default changes nothing and is only logged.
    if (isException) this.#host.sendConsent({ meetingId, owner, hasConsent: outcome === KEEP })
  }

  /** Nobody is there to answer. */
  resolvePendingRecordingArtifactDecisionToDefault(reason: string): void {
    const pending = this.#pendingRecordingArtifactDecision
    if (!pending) return
    const { decisionId, defaultOutcome } = pending
    this.resolveRecordingArtifactDecision({ decisionId, outcome: defaultOutcome, reason })
    // Replaces the question remembered before, so only the latest one that got its default can
    // still be answered late.
    this.#unansweredRecordingArtifactDecision = pending
  }

  #requestRecordingArtifactDecisionPrompt(
    meeting: DecidedMeeting,
    defaultOutcome: DecisionOutcome
  ): void {
    // The old question must be settled first, which also stops its timer. Left running, that timer
    // would settle the new question too early, since it takes whichever is open.
    this.resolvePendingRecordingArtifactDecisionToDefault("replaced")
    const decision = { ...meeting, decisionId: randomUUID(), defaultOutcome }
    const timer = setTimeout(
      () => this.resolvePendingRecordingArtifactDecisionToDefault("timeout"),
      RECORDING_ARTIFACT_DECISION_PROMPT_FALLBACK_TIMEOUT_MS
    )
    this.#pendingRecordingArtifactDecision = { ...decision, timer }
    // The host gets the question without the timer, and only once it is stored, so that even an
    // immediate answer finds it.
    this.#host.showArtifactDecision(decision)
  }

  #applyLateRecordingArtifactDecision({ decisionId, outcome, reason }: DecisionAnswer): void {
    const unanswered = this.#unansweredRecordingArtifactDecision
    if (unanswered?.decisionId !== decisionId) return
    // Forgotten at the first late answer, whatever it says, so a second one has no effect.
    this.#unansweredRecordingArtifactDecision = null
    const { meetingId, owner, defaultOutcome } = unanswered
    // Late answers work in one direction. Exclude against a default of keep is sent, while a late
    // keep against a default of exclude is logged and the sound stays excluded.
    const isExclusionSent = outcome === EXCLUDE && defaultOutcome === KEEP
    const details = { meetingId, outcome, reason, defaultOutcome, isExclusionSent }
    log.info("Recording artifact decision received after its default", details)
    if (isExclusionSent) this.#host.sendConsent({ meetingId, owner, hasConsent: false })
  }
}

/** Null: there is nothing to ask. */
function getRecordingArtifactDecisionDefaultOutcome(
  consent: RecordingTrainingConsent | null
): DecisionOutcome | null {
  // Consent already given means keep, whatever the other flag says. Without it, permitted sharing
  // leads to a question with exclude as default, and otherwise there is none.
  if (consent?.hasRecordingTrainingConsent) return KEEP
  return consent?.isRecordingTrainingSharingAllowed ? EXCLUDE : null
}
