/*
 * Measures how long a worker session takes to edit, preview, repaint and save decks, each against
 * another task timed in the same run. `Editor` opens a deck in its own session, keeps the slide
 * states it got on opening, and sends intents built from them one at a time. All decks are built
 * and opened at the top level, so opening them stays outside the timings, and benches that share
 * an editor also share the edits made before. The exported list pairs each `measure` with the task
 * that its limit is told in.
 */
import { unzipSync, zipSync } from "fflate"
import { readFileSync } from "node:fs"
import {
  collectPresentationFontFamilies,
  createPresentationFontLoader,
  createPresentationRenderOptions,
  readPptx,
  renderPptxSourceModelToSvg
} from "#engines/presentation/index.ts"
import { type Bench, timed } from "#scripts/measure.ts"
import type { SlideState } from "#shared/records/presentations/PresentationState.ts"
import { provideTestModules } from "../../engines/presentation/drawing/fonts/fixtures/readFonts.ts"
import { aReport } from "../../engines/presentation/fixtures/aReport.ts"
import { shape, textBox } from "../../engines/presentation/fixtures/deckElements.ts"
import { writeDeck } from "../../engines/presentation/fixtures/writeDeck.ts"
import { PresentationEditorWorkerSession } from "./PresentationEditorWorkerSession.ts"

provideTestModules()
const loadFonts = createPresentationFontLoader(({ path }) =>
  Promise.resolve(new Uint8Array(readFileSync(path)))
)

/** A deck that somebody has open, and moves through. */
class Editor {
  /**
   * System fonts resolve to null here, so the session gets font files only from `loadFonts`, which
   * reads them from disk.
   */
  readonly session = new PresentationEditorWorkerSession({
    fontSources: { loadFonts, loadSystemFont: () => Promise.resolve(null) }
  })
  /**
   * As they were on opening. Edits do not refresh them, which suffices because only ids, slide
   * numbers, `canTransform` and text targets are read from them.
   */
  #slides: readonly SlideState[] = []
  /**
   * Grows with each edit, change of all and repaint, over all calls on one editor, so that none of
   * them asks for the position or colour that the one before has set.
   */
  #count = 0

  static async open(deck: Uint8Array): Promise<Editor> {
    const editor = new Editor()
    editor.#slides = (await editor.session.open(deck)).state.slides
    return editor
  }

  /** Moves a shape of one slide after the other. */
  async edit(times: number): Promise<void> {
    for (let time = 0; time < times; time += 1) {
      // Goes round when there are more edits than slides: with 10 slides, edit 10 is on the first
      // slide again. A deck of 300 slides has only its first ten edited by `edit(10)`.
      const { slideId, slideNumber, elements } = this.#slides[time % this.#slides.length]!
      // Each slide that is reached needs at least one element that can be moved, or this throws.
      const { elementId } = elements.find(({ canTransform }) => canTransform)!
      this.#count += 1
      const transform = { x: this.#count, y: 20, width: 300, height: 200 }
      const target = { slideId, slideNumber, elementId }
      await this.session.applyIntent({
        kind: "shape.transform",
        transforms: [{ target, transform }]
      })
    }
  }

  /** All that stands on the first slide moves, and has another colour then. */
  async changeAll(): Promise<void> {
    const { slideId, slideNumber, elements } = this.#slides[0]!
    this.#count += 1
    const targets = elements.map(({ elementId }) => ({ slideId, slideNumber, elementId }))
    const transform = { x: this.#count, y: 20, width: 300, height: 200 }
    // Starting at 0x100000 keeps six digits without padding: a count of 1 gives "100001".
    const hex = (0x10_00_00 + this.#count).toString(16)
    const patch = { fill: { kind: "solid", color: { kind: "srgb", hex } } } as const
    await this.session.applyIntent({
      kind: "shape.transform",
      transforms: targets.map((target) => ({ target, transform }))
    })
    // Sent once the move is done, so one call measures two intents, each with as many entries as
    // the slide has elements.
    await this.session.applyIntent({
      kind: "elements.format",
      changes: targets.map((target) => ({ kind: "shape.style", target, patch }))
    })
  }

  /** Gives all slides another colour. */
  async paint(times: number): Promise<void> {
    // Each round is one intent for the whole deck, so the count of intents does not depend on how
    // many slides there are.
    for (let time = 0; time < times; time += 1) {
      this.#count += 1
      const hex = (0x10_00_00 + this.#count).toString(16)
      const background = { kind: "color", color: { kind: "srgb", hex } } as const
      await this.session.applyIntent({ kind: "deck.background", background })
    }
  }

  /** Types into the first text of the first slide. */
  async preview(times: number): Promise<void> {
    const { slideId, slideNumber, elements } = this.#slides[0]!
    // The first element has to hold a paragraph. The decks built here for previews therefore put
    // their text box before the shapes.
    const { target } = elements[0]!.textParagraphs[0]!
    for (let revision = 0; revision < times; revision += 1) {
      // The text differs with each revision, "Typed 0", then "Typed 1", so no preview repeats the
      // one before it within a call.
      const runs = [{ fromRunIndex: 0, text: `Typed ${revision}` }]
      await this.session.previewText({
        revision,
        intent: {
          kind: "text.replaceRuns",
          target: { ...target, slideId, slideNumber },
          paragraphCount: 1,
          runs
        }
      })
    }
  }
}

const report = aReport({ slides: 10 })
const options = createPresentationRenderOptions(
  await loadFonts(collectPresentationFontFamilies(readPptx(report)))
)

/** Slides that nobody has drawn before, as one is that has changed. */
async function drawSlides(): Promise<number> {
  // Read anew for each measurement but before the clock starts: the drawing begins with a model
  // that has not been drawn, and parsing is not counted.
  const model = readPptx(report)
  return await timed(async () => {
    // Keys count from 0 and slide numbers from 1, so key 0 draws slide 1.
    for (const place of model.slides.keys()) {
      await renderPptxSourceModelToSvg(model, { ...options, slides: [place + 1] })
    }
  })
}

const short = await Editor.open(report)
const long = await Editor.open(aReport({ slides: 300 }))
const alone = await Editor.open(writeDeck({ slides: [[textBox("Words")]] }))
/**
 * The text box comes on top of the count: 199 shapes make a slide of 200 elements.
 */
const withShapes = (count: number): Promise<Editor> => {
  const shapes = Array.from({ length: count }, () => shape({}))
  return Editor.open(writeDeck({ slides: [[textBox("Words"), ...shapes]] }))
}
const crowded = await withShapes(199)
/**
 * This slide and the next have 401 and 801 elements, about twice as many, for the bench on
 * changing all at once.
 */
const fuller = await withShapes(400)
const fullest = await withShapes(800)
const longest = await Editor.open(aReport({ slides: 500 }))
const shortest = await Editor.open(aReport({ slides: 1 }))
const written = aReport({ slides: 300, picturesPerSlide: 5 })
const saved = await Editor.open(written)
/**
 * The unpacked parts of the same deck that `saved` has open, so that fflate packs comparable
 * content.
 */
const parts = unzipSync(written)

export default [
  {
    name: "An edit in a deck of 10 slides, against drawing the slide",
    // Ten edits move one shape on each of the ten slides, and `drawSlides` draws ten slides, so
    // both sides stand for the same number of slides.
    measure: () => timed(() => short.edit(10)),
    limit: { times: 1.5, of: drawSlides }
  },
  {
    name: "An edit in a deck of 300 slides, against drawing the slide",
    measure: () => timed(() => long.edit(10)),
    limit: { times: 1.5, of: drawSlides }
  },
  {
    name: "A letter typed on a slide of 200 elements, against one of a single text",
    measure: () => timed(() => crowded.preview(20)),
    limit: { times: 1.5, of: () => timed(() => alone.preview(20)) }
  },
  {
    name: "300 slides with pictures saved after an edit, against packing them with fflate",
    // The edit comes first and is not timed. It gives each save a change to write, and the clock
    // covers `serialize` alone.
    async measure() {
      await saved.edit(1)
      return await timed(() => saved.session.serialize())
    },
    limit: { times: 0.25, of: () => timed(() => zipSync(parts)) }
  },
  {
    name: "A new background for 500 slides, against one for a single slide",
    measure: () => timed(() => longest.paint(10)),
    limit: { times: 1.5, of: () => timed(() => shortest.paint(10)) }
  },
  {
    name: "Twice as many edits",
    // 100 edits against 50 on the same editor. Cost that grows in step with the edits comes to
    // about 2, cost that grows with their square to about 4.
    measure: () => timed(() => short.edit(100)),
    limit: { times: 2.5, of: () => timed(() => short.edit(50)) }
  },
  {
    name: "Twice as many shapes changed at once",
    measure: () => timed(() => fullest.changeAll()),
    limit: { times: 2.5, of: () => timed(() => fuller.changeAll()) }
  }
] satisfies readonly Bench[]
