import { Context, Effect, Layer, PubSub, Stream } from "effect"
import type { PanelKeyPress } from "#shared/desktop/modules/index.ts"

/** Keys that were pressed in a view inside a panel, and mean the panels around it. */
export class PanelKeys extends Context.Service<
  PanelKeys,
  {
    readonly press: (press: PanelKeyPress) => void
    readonly presses: Stream.Stream<PanelKeyPress>
  }
>()("modules/PanelKeys") {
  static readonly layer = Layer.effect(
    PanelKeys,
    Effect.map(PubSub.unbounded<PanelKeyPress>(), (presses) => ({
      press: (press: PanelKeyPress) => void PubSub.publishUnsafe(presses, press),
      presses: Stream.fromPubSub(presses)
    }))
  )
}
