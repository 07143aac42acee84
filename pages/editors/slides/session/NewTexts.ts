import type { IntentOf } from "#shared/records/presentations/PresentationIntent.ts"
import type { ElementState, SlideState } from "#shared/records/presentations/PresentationState.ts"
import type { SlideInteraction } from "../selection/SlideInteraction.ts"
import type { PresentationTextEditing } from "../text/PresentationTextEditing.ts"
import type { IntentOutcome } from "./IntentQueue.ts"
import { targetOf } from "./targetOf.ts"

export interface NewTextsHost {
  readonly texts: Pick<PresentationTextEditing, "session" | "flushed">
  readonly interaction: Pick<SlideInteraction, "subscribe" | "getSnapshot">
  readonly applyIntent: (intent: IntentOf<"shape.deleteEmptyTextBox">) => Promise<IntentOutcome>
  /** Where the slide stands now. */
  readonly findSlide: (slideId: string) => SlideState | undefined
}

interface NewText {
  readonly slide: SlideState
  /** As it came. */
  readonly element: ElementState
}

/**
 * Text boxes and labels that somebody has just put on a slide. Nobody sees an empty one, so it goes when they
 * turn to something else.
 */
export class NewTexts {
  readonly #host: NewTextsHost
  /** By their elements. */
  readonly #texts = new Map<string, NewText>()

  constructor(host: NewTextsHost) {
    this.#host = host
    host.interaction.subscribe(() => {
      const { selectedIds } = host.interaction.getSnapshot()
      for (const [elementId, text] of this.#texts) {
        if (!selectedIds.includes(elementId)) void this.#leave(text)
      }
    })
  }

  add(slide: SlideState, element: ElementState): void {
    this.#texts.set(element.elementId, { slide, element })
  }

  /** Somebody goes on elsewhere than on the slide. */
  readonly leave = (): void => {
    for (const text of this.#texts.values()) void this.#leave(text)
  }

  async #leave({ slide, element }: NewText): Promise<void> {
    const { texts, findSlide, applyIntent } = this.#host
    // Who leaves a text is heard of before its words are on their way.
    await Promise.resolve()
    if ((await texts.flushed()) === "uncommitted") return
    const { elementId } = element
    const isOpen = texts.session?.paragraph.target.elementId === elementId
    if (isOpen || !this.#texts.delete(elementId)) return
    const now = findSlide(slide.slideId)?.elements.find((one) => one.elementId === elementId)
    const isEmpty = now?.textParagraphs.every(({ text }) => text === "")
    // One with a colour of its own can be seen.
    const isPlain = JSON.stringify(now?.shapeStyle) === JSON.stringify(element.shapeStyle)
    if (!isEmpty || !isPlain) return
    const target = targetOf(slide, element)
    await applyIntent({ kind: "shape.deleteEmptyTextBox", target }).catch(() => {})
  }
}
