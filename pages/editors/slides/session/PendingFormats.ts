import { Listeners } from "#shared/helpers/values/Listeners.ts"
import type { TextFramePatch } from "#shared/records/presentations/choices.ts"
import type { IntentOf } from "#shared/records/presentations/PresentationIntent.ts"
import type { ElementFormat } from "../tools/formatElements.ts"

/** A look that somebody has chosen for some elements. */
export interface PendingFormat extends ElementFormat {
  readonly elementIds: ReadonlySet<string>
  readonly style?: IntentOf<"shape.style">["patch"]
  readonly frame?: TextFramePatch
}

/**
 * Looks that the deck hasn't taken yet, in their order. Controls show them already: a large slide takes its time,
 * and the next press goes on from the last one.
 */
export class PendingFormats {
  readonly #listeners = new Listeners()
  #formats: readonly PendingFormat[] = []

  readonly subscribe = this.#listeners.subscribe
  readonly getSnapshot = (): readonly PendingFormat[] => this.#formats

  /** Shows it for as long as it is being written, however that ends. */
  readonly writePending = async (
    format: PendingFormat,
    write: () => Promise<void>
  ): Promise<void> => {
    this.#change([...this.#formats, format])
    try {
      await write()
    } finally {
      this.#change(this.#formats.filter((other) => other !== format))
    }
  }

  #change(formats: readonly PendingFormat[]): void {
    this.#formats = formats
    this.#listeners.tell()
  }
}
