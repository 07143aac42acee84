/*
 * Raises the recorder's alerts and turns the answers into calls. Plain notices share `#tell` and
 * need no answer, while a failed save and the question about consent wait for the alert's
 * resolution and then call `retrySave` or `resolveDecision`. Alerts that may become outdated are
 * remembered, so that they can be closed from outside: one refusal, one decision, and a set of
 * failed saves.
 */
import type { StartRefusal } from "#shared/desktop/recording/rpc.ts"
import { translate } from "../../base/texts/index.ts"
import type { Alerts, RaisedAlert } from "../../desktop/alerts/index.ts"
import type { ArtifactDecision, ArtifactDecisions } from "../session/index.ts"
import type { UnsavedMeeting } from "../unsaved-meetings/index.ts"

const ACKNOWLEDGE = "acknowledge"
const RETRY = "retry"
/**
 * This and `EXCLUDE` are not only ids of buttons: they are also passed on as the outcome of the
 * decision, so they have to stay values that it knows.
 */
const KEEP = "keep"
const EXCLUDE = "exclude"

interface RecorderAlertsOptions {
  readonly alerts: Pick<Alerts, "raise">
  readonly retrySave: (meetingId: string) => void
  readonly resolveDecision: ArtifactDecisions["resolveRecordingArtifactDecision"]
}

/** What people have to know of their meetings, whatever program they work in. */
export class RecorderAlerts {
  readonly #options: RecorderAlertsOptions
  #decision: RaisedAlert | null = null
  #startRefusal: RaisedAlert | null = null
  /**
   * Several meetings can fail one after another, so more than one of these alerts may be open.
   */
  readonly #failures = new Set<RaisedAlert>()

  constructor(options: RecorderAlertsOptions) {
    this.#options = options
  }

  /** Whoever sits in a meeting must not believe that it is recorded. */
  tellStartRefused(refusal: Exclude<StartRefusal, "already_recording">): void {
    // The refusal is part of the text's key: "no_microphone" looks up
    // `recorder.startRefused.no_microphone`. A new kind of refusal needs a text of its own.
    const body = translate(`recorder.startRefused.${refusal}`)
    this.#startRefusal = this.#tell("startRefused", body)
  }

  /** Somebody tries again: what was said of the last time is no longer true. */
  closeStartRefusal(): void {
    this.#startRefusal?.close()
    this.#startRefusal = null
  }

  async tellSaveFailed({ id, title }: UnsavedMeeting): Promise<void> {
    const { alerts, retrySave } = this.#options
    const failure = alerts.raise({
      title: translate("recorder.saveFailed.title"),
      body: title
        ? translate("recorder.saveFailed.body", { title })
        : translate("recorder.saveFailed.untitledBody"),
      isDismissable: true,
      actions: [
        { id: ACKNOWLEDGE, label: translate("recorder.saveFailed.later") },
        { id: RETRY, label: translate("recorder.saveFailed.retry"), variant: "primary" }
      ]
    })
    this.#failures.add(failure)
    // Goes on however the alert ends. Only the retry button leads to another attempt. Later,
    // dismissal and `closeSaveFailures` just take the alert out of the set.
    const resolution = await failure.resolution
    this.#failures.delete(failure)
    if (resolution.type === "action" && resolution.actionId === RETRY) retrySave(id)
  }

  /** They name meetings, which are nothing for whoever signs in next. */
  closeSaveFailures(): void {
    // Closing lets the wait in `tellSaveFailed` end, which removes the alert from the set. A `Set`
    // allows that even during the loop.
    for (const failure of this.#failures) failure.close()
  }

  tellSoundRefused(): void {
    this.#tell("soundRefused", translate("recorder.soundRefused.body"))
  }

  /** The disk is full: somebody can still do something about it. */
  tellSoundWaits(): void {
    this.#tell("soundWaits", translate("recorder.soundWaits.body"))
  }

  /** There is nothing to decide. */
  #tell(trouble: "startRefused" | "soundRefused" | "soundWaits", body: string): RaisedAlert {
    return this.#options.alerts.raise({
      title: translate(`recorder.${trouble}.title`),
      body,
      isDismissable: true,
      actions: [
        {
          id: ACKNOWLEDGE,
          label: translate(`recorder.${trouble}.acknowledge`),
          variant: "primary"
        }
      ]
    })
  }

  /**
   * Null takes the question away without asking another. A new decision replaces the one on the
   * screen, so there is at most one.
   */
  showArtifactDecision(decision: ArtifactDecision | null): void {
    this.#decision?.close()
    this.#decision = null
    if (decision) void this.#askForDecision(decision)
  }

  async #askForDecision({ decisionId, defaultOutcome }: ArtifactDecision): Promise<void> {
    const alert = this.#options.alerts.raise({
      title: translate("recorder.trainingConsent.title"),
      body: translate("recorder.trainingConsent.body"),
      isDismissable: true,
      actions: [
        { id: EXCLUDE, label: translate("recorder.trainingConsent.exclude") },
        { id: KEEP, label: translate("recorder.trainingConsent.keep") }
      ]
    })
    this.#decision = alert
    const resolution = await alert.resolution
    // A newer question may have taken the field during the wait. If B has replaced A, the end of A
    // must not clear B, or B could no longer be closed.
    if (this.#decision === alert) this.#decision = null
    // Here the question was taken away by `showArtifactDecision`, not answered. Going on would
    // pass the default outcome for a decision that nobody has made.
    if (resolution.type === "closed_by_raiser") return
    const isAnswer = resolution.type === "action"
    // Keep gives "keep" and exclude gives "exclude", both with the reason "answered". If the alert
    // ends without a button, the decision's own default applies, and the way it ended becomes the
    // reason.
    const answer = isAnswer && resolution.actionId === KEEP ? KEEP : EXCLUDE
    this.#options.resolveDecision({
      decisionId,
      outcome: isAnswer ? answer : defaultOutcome,
      reason: isAnswer ? "answered" : resolution.type
    })
  }
}
