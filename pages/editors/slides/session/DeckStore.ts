import { Listeners } from "#shared/helpers/values/Listeners.ts"
import type {
  OpenedDeck,
  SlideDrawing,
  StateChange
} from "#shared/records/presentations/editorMessages.ts"
import type { DeckState, SlideState } from "#shared/records/presentations/PresentationState.ts"

/** What the page knows of the open deck. Slides that stay the same stay the same objects. */
export interface DeckSnapshot {
  /** In their order. */
  readonly slides: readonly SlideState[]
  readonly undo: boolean
  readonly redo: boolean
  readonly hasProtectedFonts: boolean
  /** What all slides have in common, as it was after so many changes. Null until somebody asks. */
  readonly common: { readonly state: DeckState; readonly revision: number } | null
  /** How many changes the deck has taken. */
  readonly revision: number
  /** Slides that the last step back or forth has changed, the one to look at first. Each step has its own list. */
  readonly steppedIds: readonly string[]
}

export interface KnownDrawing {
  readonly svg: string
  /** False once a change may have made the slide look otherwise. */
  readonly isCurrent: boolean
}

/** An open deck as its worker tells it, and the drawings of its slides. */
export class DeckStore {
  readonly #listeners = new Listeners()
  readonly #drawings = new Map<string, KnownDrawing>()
  /** By slide, the revision with which it last became another one. */
  readonly #changedAt = new Map<string, number>()
  #now: DeckSnapshot

  constructor({ state, drawing }: OpenedDeck) {
    const { slides, undo, redo, hasProtectedFonts } = state
    const start = { common: null, revision: 0, steppedIds: [] }
    this.#now = { slides, undo, redo, hasProtectedFonts, ...start }
    if (drawing) this.#takeDrawing(drawing)
  }

  readonly subscribe = this.#listeners.subscribe
  readonly getSnapshot = (): DeckSnapshot => this.#now

  /** Undefined until somebody has asked for it. */
  drawingOf(slideId: string): KnownDrawing | undefined {
    return this.#drawings.get(slideId)
  }

  /** Those that were drawn last at the end. */
  drawnSlideIds(): readonly string[] {
    return [...this.#drawings.keys()]
  }

  take(
    { slideIds, slides, redrawnSlideIds, drawing, undo, redo }: StateChange,
    isStep = false
  ): void {
    const known = new Map([...this.#now.slides, ...slides].map((slide) => [slide.slideId, slide]))
    const revision = this.#now.revision + 1
    for (const slideId of [...redrawnSlideIds, ...slides.map((slide) => slide.slideId)]) {
      this.#changedAt.set(slideId, revision)
      const drawing = this.#drawings.get(slideId)
      if (drawing) this.#drawings.set(slideId, { ...drawing, isCurrent: false })
    }
    for (const slideId of this.#drawings.keys()) {
      if (!slideIds.includes(slideId)) this.#drawings.delete(slideId)
    }
    if (drawing) this.#takeDrawing(drawing)
    const ordered = slideIds.flatMap((slideId, place) => {
      const slide = known.get(slideId)
      if (!slide) return []
      // Slides that have only moved are not described again.
      return slide.slideNumber === place + 1 ? slide : { ...slide, slideNumber: place + 1 }
    })
    this.#now = { ...this.#now, slides: ordered, undo, redo, revision }
    if (isStep) {
      const steppedIds = drawing ? [drawing.slideId, ...redrawnSlideIds] : []
      this.#now = { ...this.#now, steppedIds }
    }
    this.#listeners.tell()
  }

  takeCommon(state: DeckState, revision: number): void {
    this.#now = { ...this.#now, common: { state, revision } }
    this.#listeners.tell()
  }

  /** As the slides were at that revision. Some have changed while they were drawn. */
  takeDrawings(
    slides: readonly SlideState[],
    drawings: readonly SlideDrawing[],
    revision: number
  ): void {
    const isOld = ({ slideId }: Pick<SlideDrawing, "slideId">): boolean =>
      (this.#changedAt.get(slideId) ?? 0) > revision
    const fresh = new Map(
      slides.filter((slide) => !isOld(slide)).map((slide) => [slide.slideId, slide])
    )
    for (const drawing of drawings) {
      // The first drawing of a slide is better than none, until it is drawn again.
      if (!isOld(drawing)) this.#takeDrawing(drawing)
      else if (!this.#drawings.has(drawing.slideId)) this.#takeDrawing(drawing, false)
    }
    this.#now = {
      ...this.#now,
      slides: this.#now.slides.map((slide) => fresh.get(slide.slideId) ?? slide)
    }
    this.#listeners.tell()
  }

  #takeDrawing({ slideId, svg }: SlideDrawing, isCurrent = true): void {
    this.#drawings.set(slideId, { svg, isCurrent })
  }
}
