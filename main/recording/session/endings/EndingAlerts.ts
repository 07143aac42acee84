import { getLogger } from "../../../base/telemetry/index.ts"
import { translate } from "../../../base/texts/index.ts"
import type { Alerts, RaisedAlert } from "../../../desktop/alerts/index.ts"
import { MAX_RECORDING_DURATION } from "../recordingConstants.ts"
import type { RecordingEmitter } from "../recordingEvents.ts"
import type { RecordingSource } from "../RecordingHost.ts"
import type { RecordingSessionManager } from "../RecordingSessionManager.ts"

const MINUTE_MS = 60_000
const STOP_ACTION_ID = "stop"
const KEEP_ACTION_ID = "keep"
const ACKNOWLEDGE_ACTION_ID = "acknowledge"
/** Nobody has asked for the end. */
const TIMEOUT_ACTION_SOURCE = "inactivity_timeout"

const log = getLogger("recording")

interface ActiveWarning extends RaisedAlert {
  readonly meetingId: string | null
  readonly raisedAtMs: number
}

export interface EndingAlertsOptions {
  readonly alerts: Pick<Alerts, "raise">
  readonly events: RecordingEmitter
  readonly session: Pick<
    RecordingSessionManager,
    "finalizeRecording" | "getMeetingId" | "isActive" | "keepRecordingAfterInactivity"
  >
  readonly track: (name: string, properties: Readonly<Record<string, unknown>>) => void
}

/** Asks before a recording ends by itself, and says so when it has. */
export class EndingAlerts {
  readonly #options: EndingAlertsOptions
  #warning: ActiveWarning | null = null

  constructor(options: EndingAlertsOptions) {
    this.#options = options
  }

  /** Once, before the first recording. */
  listen(): void {
    this.#initInactivityWarning()
    const { events } = this.#options
    events.on("max-duration-approaching", () => this.#handleMaxDurationApproaching())
  }

  #initInactivityWarning(): void {
    const withdraw = (): void => this.#warning?.close()
    this.#options.events
      .on("inactivity-detected", ({ warningMs, autoStopMs }) => {
        withdraw()
        this.#raiseWarning(warningMs, autoStopMs)
      })
      .on("inactivity-timeout", ({ autoStopMs }) => {
        withdraw()
        void this.#stopAfterInactivity({ autoStopMs })
      })
      .on("transcript-resumed", withdraw)
      .on("inactivity-interrupted", withdraw)
      .on("phase-change", (status) => {
        if (status !== "recording") withdraw()
      })
  }

  #raiseWarning(warningMs: number, autoStopMs: number): void {
    const { alerts, session } = this.#options
    const alert = alerts.raise({
      title: translate("recorder.inactivityWarning.title"),
      body: translate("recorder.inactivityWarning.body", {
        minutes: toMinutes(warningMs),
        stopMinutes: toMinutes(autoStopMs)
      }),
      isDismissable: true,
      actions: [
        { id: STOP_ACTION_ID, label: translate("recorder.inactivityWarning.stop") },
        {
          id: KEEP_ACTION_ID,
          label: translate("recorder.inactivityWarning.keep"),
          variant: "primary"
        }
      ]
    })
    const warning = { ...alert, meetingId: session.getMeetingId(), raisedAtMs: Date.now() }
    this.#warning = warning
    void this.#followAnswer(warning)
  }

  async #followAnswer(warning: ActiveWarning): Promise<void> {
    const { session } = this.#options
    const resolution = await warning.resolution
    if (this.#warning === warning) this.#warning = null
    switch (resolution.type) {
      case "closed_by_raiser":
        break
      case "failed":
        log.warn("The inactivity warning could not show", { alertId: warning.alertId })
        break
      case "dismissed":
        this.#reportResolution(warning, "dismissed")
        break
      case "action":
        if (session.getMeetingId() !== warning.meetingId) break
        if (resolution.actionId === STOP_ACTION_ID) {
          this.#reportResolution(warning, "stopped")
          await this.#stopRecording("main_window", null)
        } else {
          session.keepRecordingAfterInactivity()
          this.#reportResolution(warning, "kept")
        }
        break
      default:
        resolution satisfies never
    }
  }

  #reportResolution({ alertId, meetingId, raisedAtMs }: ActiveWarning, resolution: string): void {
    log.info("Inactivity warning closed", { alertId, resolution })
    this.#options.track("meeting.inactivity_warning.resolved", {
      meeting_id: meetingId,
      resolution,
      visible_duration_ms: Math.max(0, Date.now() - raisedAtMs)
    })
  }

  async #stopAfterInactivity({ autoStopMs }: { readonly autoStopMs: number }): Promise<void> {
    if (!(await this.#stopRecording(TIMEOUT_ACTION_SOURCE, "inactivity"))) return
    const { alertId } = this.#options.alerts.raise({
      title: translate("recorder.inactivityStopped.title"),
      body: translate("recorder.inactivityStopped.body", { minutes: toMinutes(autoStopMs) }),
      isDismissable: true,
      actions: [acknowledge(translate("recorder.inactivityStopped.acknowledge"))]
    })
    log.info("Stopped the recording after inactivity", { alertId })
  }

  /** Whether nothing is recorded any more. */
  async #stopRecording(source: RecordingSource, reason: string | null): Promise<boolean> {
    const { session } = this.#options
    try {
      await session.finalizeRecording(source, reason)
    } catch (error) {
      log.error("Failed to stop the recording after inactivity", { source, error })
    }
    return !session.isActive()
  }

  #handleMaxDurationApproaching(): void {
    const minutes = MAX_RECORDING_DURATION.WARNING_BEFORE_STOP_MS / MINUTE_MS
    const { alertId } = this.#options.alerts.raise({
      title: translate("recorder.maxDurationWarning.title"),
      body: translate("recorder.maxDurationWarning.body", { minutes }),
      isDismissable: true,
      actions: [acknowledge(translate("recorder.maxDurationWarning.acknowledge"))]
    })
    log.info("Raised the max duration warning", { alertId })
  }
}

const toMinutes = (ms: number): number => Math.max(1, Math.round(ms / MINUTE_MS))

const acknowledge = (label: string) =>
  ({ id: ACKNOWLEDGE_ACTION_ID, label, variant: "primary" }) as const
