import { Context, Effect, Layer, type Scope, Stream, SubscriptionRef } from "effect"
import type { DictationCommand, DictationSnapshot } from "#shared/desktop/dictation/index.ts"

/** What dictation does now, and the way to ask something of it. */
export interface OfferedDictation {
  readonly snapshot: DictationSnapshot
  /** The person has not switched it off. */
  readonly isOn: boolean
  readonly run: (command: DictationCommand) => void
}

/** Where the desktop's menus and pages meet dictation. */
export class DictationControls extends Context.Service<
  DictationControls,
  {
    /** Null where nobody can dictate. */
    readonly offered: Stream.Stream<OfferedDictation | null>
    /** Whoever listens says what is offered, for as long as it runs. */
    readonly register: (
      offers: Stream.Stream<OfferedDictation | null>
    ) => Effect.Effect<void, never, Scope.Scope>
  }
>()("dictation-controls/DictationControls") {
  static readonly layer = Layer.effect(
    DictationControls,
    Effect.gen(function* () {
      const offered = yield* SubscriptionRef.make<OfferedDictation | null>(null)
      return DictationControls.of({
        offered: SubscriptionRef.changes(offered),
        register: (offers) =>
          offers.pipe(
            Stream.runForEach((offer) => SubscriptionRef.set(offered, offer)),
            Effect.ensuring(SubscriptionRef.set(offered, null)),
            Effect.forkScoped,
            Effect.asVoid
          )
      })
    })
  )
}
