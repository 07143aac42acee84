import {
  changedSlides,
  createEditorSession,
  type EditorSession,
  type PptxSourceModel,
  readPptx,
  runCommands,
  withShapeAlone
} from "#engines/presentation/index.ts"
import { PRESENTATION_MAX_PPTX_BYTES } from "#shared/records/canvas/deckLimits.ts"
import type { ElementTarget } from "#shared/records/presentations/choices.ts"
import type {
  EditorMedia,
  EditorRequests,
  IntentAnswer,
  OpenedDeck,
  SlideDrawing,
  StateChange
} from "#shared/records/presentations/editorMessages.ts"
import { PRESENTATION_MAX_SLIDE_COUNT } from "#shared/records/presentations/index.ts"
import type { PresentationIntent } from "#shared/records/presentations/PresentationIntent.ts"
import type { FontSources } from "../presentation-fonts/loadDeckFaces.ts"
import { checkDeckLimits } from "../presentation-limits/checkDeckLimits.ts"
import { SlideDrawer } from "./drawing/SlideDrawer.ts"
import { type EditingIntent, intentCommands } from "./intents/intentCommands.ts"
import { PresentationEditorSessionError } from "./PresentationEditorSessionError.ts"
import { projectSlide } from "./state/projectSlide.ts"
import { findTextOwner } from "./targets.ts"

export interface SessionOptions {
  readonly fontSources: FontSources
  readonly maxSlideCount?: number
}

interface OpenDeck {
  readonly editor: EditorSession
  readonly drawer: SlideDrawer
  readonly maxPptxBytes: number
  readonly maxSlideCount: number
}

/** The deck that one editor on a page has open. What reads or changes it is done one after the other. */
export class PresentationEditorWorkerSession {
  readonly #options: SessionOptions
  #queue: Promise<unknown> = Promise.resolve()
  /** Counts the decks that were to be opened: what was asked about one is not done to the next. */
  #documentEpoch = 0
  #deck: OpenDeck | null = null
  #previewBase: {
    readonly document: PptxSourceModel
    readonly elementId: string
    readonly model: PptxSourceModel
  } | null = null

  constructor(options: SessionOptions) {
    this.#options = options
  }

  async open(pptx: Uint8Array, maxPptxBytes = PRESENTATION_MAX_PPTX_BYTES): Promise<OpenedDeck> {
    this.#documentEpoch += 1
    return await this.#runExclusive(async () => {
      if (pptx.length > maxPptxBytes) {
        throw new PresentationEditorSessionError(
          "pptx-too-large",
          "The presentation exceeds the editor size limit."
        )
      }
      const model = readPptx(pptx, { ...checkDeckLimits(pptx), isEditable: true })
      const { maxSlideCount = PRESENTATION_MAX_SLIDE_COUNT, fontSources } = this.#options
      if (model.presentation.slidePartPaths.length > maxSlideCount) {
        this.#deck = null
        throw new PresentationEditorSessionError(
          "too-many-slides",
          "The presentation exceeds the editor slide limit."
        )
      }
      const editor = createEditorSession(model)
      const deck = { editor, drawer: new SlideDrawer(fontSources), maxPptxBytes, maxSlideCount }
      this.#deck = deck
      this.#previewBase = null
      const state = {
        slides: model.presentation.slidePartPaths.flatMap(
          (_, place) => projectSlide(model, place + 1) ?? []
        ),
        undo: false,
        redo: false,
        hasProtectedFonts: false
      }
      return { state, drawing: await drawSlide(deck, state.slides[0]?.slideId) }
    })
  }

  /** One step of the history, which happens whole or not at all. */
  async applyIntent(intent: PresentationIntent): Promise<IntentAnswer> {
    return await this.#runExclusive(async () => {
      const deck = this.#requireDeck()
      const before = deck.editor.document
      const isEdit = intent.kind !== "history.undo" && intent.kind !== "history.redo"
      if (!isEdit) step(deck.editor, intent.kind)
      else if (!(await applyEdit(deck, intent))) return { outcome: "deck-full" }
      const slideId = isEdit && "slideId" in intent ? intent.slideId : targetSlide(intent)
      return { outcome: "committed", ...(await describeChange(deck, before, slideId)) }
    })
  }

  async serialize(): Promise<EditorRequests["serialize"]["answer"]> {
    return await this.#runExclusive(() => {
      const start = performance.now()
      const pptx = this.#requireDeck().editor.save()
      return { pptx, durationMs: performance.now() - start }
    })
  }

  /** Beside what is queued: it shows the deck as it is now. */
  async drawSlides(slideIds: readonly string[]): Promise<readonly SlideDrawing[]> {
    const deck = this.#requireDeck()
    const drawings: SlideDrawing[] = []
    for (const slideId of slideIds) {
      const drawing = await drawSlide(deck, slideId)
      if (drawing) drawings.push(drawing)
    }
    this.#requireSameDeck(deck)
    return drawings
  }

  /**
   * One element with a text that nobody has committed yet. It waits for nothing: whoever types sees each letter
   * at once.
   */
  async previewText({
    intent,
    revision
  }: EditorRequests["previewText"]["ask"]): Promise<EditorRequests["previewText"]["answer"]> {
    const deck = this.#requireDeck()
    const { target } = intent
    const base = this.#resolvePreviewBase(deck, target)
    const commands = await intentCommands({ document: base, fitText: deck.drawer.fitText }, intent)
    const document = runCommands(base, commands)
    const slideNumber = document.presentation.slidePartPaths.indexOf(target.slideId) + 1
    const svg = (await deck.drawer.drawElement(document, slideNumber)) ?? ""
    this.#requireSameDeck(deck)
    return { elementId: target.elementId, svg, revision }
  }

  /** The deck with that element alone on its slide, made once for all letters that are typed there. */
  #resolvePreviewBase({ editor: { document } }: OpenDeck, target: ElementTarget): PptxSourceModel {
    const known = this.#previewBase
    if (known?.document === document && known.elementId === target.elementId) return known.model
    const owner = findTextOwner(document, target)
    const model = owner?.handle ? withShapeAlone(document, owner.handle) : document
    this.#previewBase = { document, elementId: target.elementId, model }
    return model
  }

  takeMedia(): readonly EditorMedia[] {
    return this.#deck?.drawer.takeMedia() ?? []
  }

  #requireDeck(): OpenDeck {
    if (this.#deck) return this.#deck
    throw new PresentationEditorSessionError("editor-not-open", "No presentation is open.")
  }

  /** What waits for nothing may end when another deck is open. */
  #requireSameDeck(deck: OpenDeck): void {
    if (deck !== this.#deck) throw supersededError()
  }

  /** After all that was asked before has ended, well or not. */
  async #runExclusive<Result>(run: () => Result | Promise<Result>): Promise<Result> {
    const epoch = this.#documentEpoch
    const result = this.#queue.then(() => {
      if (epoch === this.#documentEpoch) return run()
      throw supersededError()
    })
    this.#queue = result.catch(() => undefined)
    return await result
  }
}

const supersededError = () =>
  new PresentationEditorSessionError(
    "editor-not-open",
    "Another presentation was opened meanwhile."
  )

/** False when the file would become too large: then nothing has changed. */
async function applyEdit(deck: OpenDeck, intent: EditingIntent): Promise<boolean> {
  const { editor, drawer, maxPptxBytes, maxSlideCount } = deck
  const before = editor.document
  const commands = await intentCommands({ document: before, fitText: drawer.fitText }, intent)
  let isFull = false
  const result = editor.applyAll(commands, (after) => {
    const { length: slideCount } = after.presentation.slidePartPaths
    if (slideCount > maxSlideCount && slideCount > before.presentation.slidePartPaths.length) {
      throw new Error("The presentation has as many slides as it may have.")
    }
    // Only pictures, slides and the like weigh anything, and they bring parts.
    isFull =
      after.packageGraph.parts.length > before.packageGraph.parts.length &&
      editor.sizeOf(after) > maxPptxBytes
    if (isFull) throw new Error("The presentation would become too large.")
  })
  if (!result.ok && !isFull)
    throw new PresentationEditorSessionError("editor-failed", result.message)
  return result.ok
}

/** At the end of the history nothing happens. */
function step(editor: EditorSession, kind: "history.undo" | "history.redo"): void {
  if (kind === "history.undo") editor.undo()
  else editor.redo()
}

function targetSlide(intent: PresentationIntent): string | undefined {
  if ("target" in intent) return intent.target.slideId
  if ("targets" in intent) return intent.targets[0]?.slideId
  return "transforms" in intent ? intent.transforms[0]?.target.slideId : undefined
}

/** What the page has to know anew, and the slide to look at: a new one, that of the intent, or what an undo changed. */
async function describeChange(
  deck: OpenDeck,
  before: PptxSourceModel,
  intentSlideId: string | undefined
): Promise<StateChange> {
  const { editor } = deck
  const { document } = editor
  const slideIds = document.presentation.slidePartPaths
  const changed = changedSlides(before, document)
  const known = new Set(before.presentation.slidePartPaths)
  const shown =
    changed.find((slideId) => !known.has(slideId)) ??
    slideIds.find((slideId) => slideId === intentSlideId) ??
    changed[0]
  return {
    slideIds,
    slides: changed.flatMap(
      (slideId) => projectSlide(document, slideIds.indexOf(slideId) + 1) ?? []
    ),
    redrawnSlideIds: changed,
    drawing: await drawSlide(deck, shown),
    undo: editor.canUndo,
    redo: editor.canRedo
  }
}

async function drawSlide(
  { editor: { document }, drawer }: OpenDeck,
  slideId: string | undefined
): Promise<SlideDrawing | null> {
  const place = document.presentation.slidePartPaths.findIndex((path) => path === slideId)
  const svg = place === -1 ? undefined : await drawer.draw(document, place + 1)
  return svg === undefined ? null : { slideId: slideId!, svg }
}
