import { Context, Effect, Layer, type Scope, Stream, SubscriptionRef } from "effect"
import { Settings } from "../../base/settings/index.ts"
import { getLogger, trackUnsafe } from "../../base/telemetry/index.ts"
import { type PromptSwitches, readPromptSwitches, storePromptSwitch } from "./promptSwitches.ts"

/** What the recorder does now, and what may be asked of it. */
export interface OfferedControls {
  readonly activity: "none" | "starting" | "recording" | "paused"
  readonly start: () => void
  readonly pause: () => void
  readonly resume: () => void
  readonly stop: () => void
}

const log = getLogger("recording")

/** Where the desktop's menus and the recorder of meetings meet, and the switches that both show. */
export class RecordingControls extends Context.Service<
  RecordingControls,
  {
    /** Null where no meetings are recorded. */
    readonly offered: Stream.Stream<OfferedControls | null>
    /** Whoever records says what is offered, for as long as it runs. */
    readonly register: (
      offers: Stream.Stream<OfferedControls | null>
    ) => Effect.Effect<void, never, Scope.Scope>
    /** Now, and after each change, whoever makes it. */
    readonly switches: Stream.Stream<PromptSwitches>
    readonly setSwitch: (name: keyof PromptSwitches, isOn: boolean) => void
  }
>()("recording-controls/RecordingControls") {
  static readonly layer = Layer.effect(
    RecordingControls,
    Effect.gen(function* () {
      const settings = yield* Settings
      const offered = yield* SubscriptionRef.make<OfferedControls | null>(null)
      const switches = yield* SubscriptionRef.make(readPromptSwitches(settings))
      return RecordingControls.of({
        offered: SubscriptionRef.changes(offered),
        register: (offers) =>
          offers.pipe(
            Stream.runForEach((offer) => SubscriptionRef.set(offered, offer)),
            Effect.ensuring(SubscriptionRef.set(offered, null)),
            Effect.forkScoped,
            Effect.asVoid
          ),
        switches: SubscriptionRef.changes(switches),
        setSwitch: (name, isOn) => {
          storePromptSwitch(settings, name, isOn)
          log.debug("An offer to record was switched", { name, isOn })
          if (name === "preMeetingPrompt") {
            trackUnsafe("meeting.settings.toggle_pre_meeting_prompt", { is_enabled: isOn })
          }
          Effect.runSync(SubscriptionRef.set(switches, readPromptSwitches(settings)))
        }
      })
    })
  )
}
