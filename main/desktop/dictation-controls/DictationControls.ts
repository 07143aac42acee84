import { Context, Layer } from "effect"
import type { DictationCommand, DictationSnapshot } from "#shared/desktop/dictation/index.ts"
import { makeOffer, type OfferPlace } from "../../base/app/index.ts"

/** What dictation does now, and the way to ask something of it. */
export interface OfferedDictation {
  readonly snapshot: DictationSnapshot
  /** The person has not switched it off. */
  readonly isOn: boolean
  readonly run: (command: DictationCommand) => void
}

/** Where the desktop's menus and pages meet dictation. Nothing is offered where nobody can dictate. */
export class DictationControls extends Context.Service<
  DictationControls,
  OfferPlace<OfferedDictation>
>()("dictation-controls/DictationControls") {
  static readonly layer = Layer.effect(DictationControls, makeOffer<OfferedDictation>())
}
