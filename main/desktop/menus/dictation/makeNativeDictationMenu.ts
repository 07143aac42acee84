import { Effect, type Scope, Stream, SubscriptionRef } from "effect"
import { isDeepStrictEqual } from "node:util"
import type { MenuEntry } from "#desktop-shell"
import { isBusy, isRecording } from "#shared/desktop/dictation/index.ts"
import { DictationControls, type OfferedDictation } from "../../dictation-controls/index.ts"
import { createDictationItems } from "./createDictationItems.ts"

/** What both menus offer of dictation. */
export interface NativeDictationMenu {
  readonly items: () => readonly MenuEntry[]
  /** Tells that the items are there, and each time that they are others. */
  readonly changes: Stream.Stream<unknown>
}

export const makeNativeDictationMenu: Effect.Effect<
  NativeDictationMenu,
  never,
  DictationControls | Scope.Scope
> = Effect.gen(function* () {
  const { offered } = yield* DictationControls
  const shown = yield* SubscriptionRef.make<OfferedDictation | null>(null)
  yield* offered.pipe(
    Stream.changesWith(haveSameItems),
    Stream.runForEach((offer) => SubscriptionRef.set(shown, offer)),
    Effect.forkScoped
  )
  return {
    items: () => createDictationItems(SubscriptionRef.getUnsafe(shown)),
    changes: SubscriptionRef.changes(shown)
  }
})

/** Much of what the overlay shows is none of the menus' business. */
const haveSameItems = (a: OfferedDictation | null, b: OfferedDictation | null): boolean =>
  isDeepStrictEqual(a && toMenuState(a), b && toMenuState(b))

const toMenuState = ({ snapshot, isOn, run }: OfferedDictation) => {
  const { surface, alwaysShowButton, microphoneId, audioInputs, recent } = snapshot
  const activity = [isRecording(surface), isBusy(surface)]
  return { run, isOn, activity, alwaysShowButton, microphoneId, audioInputs, recent }
}
