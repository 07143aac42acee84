/*
 * Streams the dictation settings to the main window and sends its changes back as commands. Both
 * directions use the stream of offers. Whether the settings were seen is kept apart from it, in a
 * ref that starts from the stored setting and is set together with it.
 */
import { Effect, Equal, Option, Stream, SubscriptionRef } from "effect"
import { listMicrophones } from "#shared/desktop/dictation/index.ts"
import { DictationSettingsRpcs, type DictationSettings } from "#shared/desktop/dictation/rpc.ts"
import { Subscription } from "../../base/rpc/index.ts"
import { Settings } from "../../base/settings/index.ts"
import { DictationControls, type OfferedDictation } from "./DictationControls.ts"

const SEEN_KEY = "dictationSettingsSeen"

/** What the settings of the main window show and change. */
export const dictationSettingsRpcs = DictationSettingsRpcs.toLayer(
  Effect.gen(function* () {
    const { offered } = yield* DictationControls
    const settings = yield* Settings
    const seen = yield* SubscriptionRef.make(settings.getSetting(SEEN_KEY) === true)
    return DictationSettingsRpcs.of({
      "dictationSettings.current": () =>
        Subscription.fromValues(Stream.changesWith(Stream.map(offered, toSettings), Equal.equals)),
      "dictationSettings.change": ({ isOn, alwaysShowButton, microphoneId }) =>
        Effect.map(Stream.runHead(offered), (head) => {
          // Without an offer run is undefined, and the changes are dropped without an error. The
          // tests are against undefined, so that isOn false still goes out as SetOn.
          const run = Option.getOrNull(head)?.run
          if (isOn !== undefined) run?.({ _tag: "SetOn", isOn })
          if (alwaysShowButton !== undefined) {
            run?.({ _tag: "SetAlwaysShowButton", isShown: alwaysShowButton })
          }
          if (microphoneId !== undefined) run?.({ _tag: "SetMicrophone", microphoneId })
        }),
      "dictationSettings.seen": () => Subscription.fromValues(SubscriptionRef.changes(seen)),
      "dictationSettings.markSeen": () => {
        settings.setSetting(SEEN_KEY, true)
        return SubscriptionRef.set(seen, true)
      }
    })
  })
)

/**
 * Builds a new object each time, so its caller has to compare by content; by identity every offer
 * would look like a change.
 */
function toSettings(offer: OfferedDictation | null): DictationSettings | null {
  if (!offer) return null
  const { alwaysShowButton, microphoneId, audioInputs } = offer.snapshot
  return {
    isOn: offer.isOn,
    alwaysShowButton,
    microphoneId,
    microphones: listMicrophones(audioInputs).map(({ deviceId, label }) => ({ deviceId, label }))
  }
}
