import { Context, Effect, Layer, type Stream, SubscriptionRef } from "effect"
import { makeOffer, type OfferPlace } from "../../base/app/index.ts"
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

const logger = getLogger("recording")

/**
 * Where the desktop's menus and the recorder of meetings meet, and the switches that both show. Nothing is offered where
 * no meetings are recorded.
 */
export class RecordingControls extends Context.Service<
  RecordingControls,
  OfferPlace<OfferedControls> & {
    /** Now, and after each change, whoever makes it. */
    readonly switches: Stream.Stream<PromptSwitches>
    readonly setSwitch: (name: keyof PromptSwitches, isOn: boolean) => void
  }
>()("recording-controls/RecordingControls") {
  static readonly layer = Layer.effect(
    RecordingControls,
    Effect.gen(function* () {
      const settings = yield* Settings
      const offer = yield* makeOffer<OfferedControls>()
      const switches = yield* SubscriptionRef.make(readPromptSwitches(settings))
      return RecordingControls.of({
        ...offer,
        switches: SubscriptionRef.changes(switches),
        setSwitch: (name, isOn) => {
          storePromptSwitch(settings, name, isOn)
          logger.debug("An offer to record was switched", { name, isOn })
          if (name === "preMeetingPrompt") {
            trackUnsafe("meeting.settings.toggle_pre_meeting_prompt", { is_enabled: isOn })
          }
          Effect.runSync(SubscriptionRef.set(switches, readPromptSwitches(settings)))
        }
      })
    })
  )
}
