import {
  changedSlides,
  copySlide,
  createEditorSession,
  type EditorSession,
  type PptxSourceModel,
  readEmbeddedFontFaces,
  readPptx,
  runCommands,
  withShapeAlone
} from "#engines/presentation/index.ts"
import { oneAtATime } from "#shared/helpers/values/oneAtATime.ts"
import { PRESENTATION_MAX_PPTX_BYTES } from "#shared/records/canvas/deckLimits.ts"
import type { ElementTarget } from "#shared/records/presentations/choices.ts"
import type { ElementClipboard } from "#shared/records/presentations/clipboards.ts"
import type {
  DiagramRoute,
  EditorMedia,
  EditorRequests,
  IntentAnswer,
  OpenedDeck,
  SlideDrawing,
  SlidePlayback,
  StateChange
} from "#shared/records/presentations/editorMessages.ts"
import { PRESENTATION_MAX_SLIDE_COUNT } from "#shared/records/presentations/index.ts"
import type { PresentationIntent } from "#shared/records/presentations/PresentationIntent.ts"
import type { SlideState } from "#shared/records/presentations/PresentationState.ts"
import type { DeckState } from "#shared/records/presentations/PresentationState.ts"
import type { RouterWorker } from "../diagram-router/RouteRequest.ts"
import type { FontSources } from "../presentation-fonts/loadDeckFaces.ts"
import { checkDeckLimits } from "../presentation-limits/checkDeckLimits.ts"
import { copyElements } from "./clipboard/copyElements.ts"
import { DiagramRouter } from "./diagrams/DiagramRouter.ts"
import { readDiagrams } from "./diagrams/readDiagrams.ts"
import { routeDrag } from "./diagrams/routeDrag.ts"
import { SlideDrawer } from "./drawing/SlideDrawer.ts"
import { type EditingIntent, intentCommands } from "./intents/intentCommands.ts"
import type { IntentContext } from "./intents/IntentHandler.ts"
import { PresentationEditorSessionError } from "./PresentationEditorSessionError.ts"
import { projectDeck } from "./state/projectDeck.ts"
import { projectSlide } from "./state/projectSlide.ts"
import { elementIdOf, findTextOwner, requireSlide } from "./targets.ts"

export interface SessionOptions {
  readonly fontSources: FontSources
  /** Without it, lines of diagrams follow their boxes in a plainer way. */
  readonly startDiagramRouter?: () => RouterWorker
  readonly maxSlideCount?: number
}

interface OpenDeck {
  readonly editor: EditorSession
  readonly drawer: SlideDrawer
  readonly router: DiagramRouter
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
  /** The text box or label that the last change has put on a slide. */
  #newTextId: string | null = null

  readonly #router: DiagramRouter
  /** A drag that has moved on has no use for where it was. */
  readonly #routeDrag = oneAtATime(
    async (deck: OpenDeck, ask: EditorRequests["routeDiagrams"]["ask"]) => {
      const { findRoutes } = deck.router
      return await routeDrag({ ...contextOf(deck, deck.editor.document), findRoutes }, ask)
    }
  )

  constructor(options: SessionOptions) {
    this.#options = options
    this.#router = new DiagramRouter(options.startDiagramRouter)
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
      const drawer = new SlideDrawer(fontSources)
      const deck = { editor, drawer, router: this.#router, maxPptxBytes, maxSlideCount }
      this.#deck = deck
      if (model.slides.some(({ shapes }) => readDiagrams(shapes).length > 0)) this.#router.preload()
      this.#previewBase = null
      this.#newTextId = null
      const state = {
        slides: await describeSlides(deck, model.presentation.slidePartPaths),
        undo: false,
        redo: false,
        hasProtectedFonts: readEmbeddedFontFaces(model).hasPreviewAndPrintFonts
      }
      return { state, drawing: await drawSlide(deck, state.slides[0]?.slideId) }
    })
  }

  /** One step of the history, which happens whole or not at all. */
  async applyIntent(intent: PresentationIntent): Promise<IntentAnswer> {
    return await this.#runExclusive(async () => {
      const deck = this.#requireDeck()
      const { editor } = deck
      const before = editor.document
      // Nobody has seen it: whoever undoes something wants what was before.
      const takesBack =
        intent.kind === "shape.deleteEmptyTextBox" && intent.target.elementId === this.#newTextId
      let again: PresentationIntent | undefined
      if (intent.kind === "history.undo") again = againOf(editor.undo())
      else if (intent.kind === "history.redo") again = againOf(editor.redo())
      else if (takesBack) again = againOf(editor.takeBack())
      else if (!(await applyEdit(deck, intent))) return { outcome: "deck-full" }
      this.#newTextId = newTextIn(editor.document, intent)
      const change = await describeChange(deck, before, targetSlide(intent))
      return { outcome: "committed", ...(again && { again }), ...change }
    })
  }

  /** Null when nothing of it can stand alone. */
  async copy(targets: readonly ElementTarget[]): Promise<ElementClipboard | null> {
    return await this.#runExclusive(() =>
      copyElements(this.#requireDeck().editor.document, targets)
    )
  }

  async copySlide(slideId: string): Promise<EditorRequests["copySlide"]["answer"]> {
    return await this.#runExclusive(() => {
      const { document } = this.#requireDeck().editor
      return copySlide(document, requireSlide(document, slideId).partPath)
    })
  }

  async serialize(): Promise<{
    readonly pptx: Uint8Array<ArrayBuffer>
    readonly durationMs: number
  }> {
    return await this.#runExclusive(() => {
      const start = performance.now()
      const pptx = this.#requireDeck().editor.save()
      return { pptx, durationMs: performance.now() - start }
    })
  }

  /** Beside what is queued: it shows the deck as it is now. */
  async drawSlides(slideIds: readonly string[]): Promise<EditorRequests["drawSlides"]["answer"]> {
    const deck = this.#requireDeck()
    const slides = await describeSlides(deck, slideIds)
    const drawings: SlideDrawing[] = []
    for (const slideId of slideIds) {
      const drawing = await drawSlide(deck, slideId)
      if (drawing) drawings.push(drawing)
    }
    this.#requireSameDeck(deck)
    return { slides, drawings }
  }

  describeDeck(): DeckState {
    return projectDeck(this.#requireDeck().editor.document)
  }

  async describeShow(): Promise<readonly SlidePlayback[]> {
    return await this.#runExclusive(() =>
      this.#requireDeck().editor.document.slides.map(({ partPath, builds, transition }) => ({
        slideId: partPath,
        builds: builds ?? [],
        transition: transition ?? null
      }))
    )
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
    const commands = await intentCommands(contextOf(deck, base), intent)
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

  /** Beside what is queued, like a preview: a drag waits for nothing. */
  async routeDiagrams(
    ask: EditorRequests["routeDiagrams"]["ask"]
  ): Promise<readonly DiagramRoute[]> {
    const deck = this.#requireDeck()
    const routes = await this.#routeDrag(deck, ask)
    this.#requireSameDeck(deck)
    return routes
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

const contextOf = (
  { drawer: { fitText, measureTables }, router: { findRoutesSoon } }: OpenDeck,
  document: PptxSourceModel
): IntentContext => ({ document, fitText, measureTables, findRoutes: findRoutesSoon })

/** More than anybody writes between two saves. In a deck with less room a single word may be too much. */
const ROOM_FOR_WORDS = 1024 * 1024

/** False when the file would become too large, or unpack to too much: then nothing has changed. */
async function applyEdit(deck: OpenDeck, intent: EditingIntent): Promise<boolean> {
  const { editor, maxPptxBytes, maxSlideCount } = deck
  const before = editor.document
  const commands = await intentCommands(contextOf(deck, before), intent)
  let isFull = false
  const result = editor.applyAll(commands, (after) => {
    const { length: slideCount } = after.presentation.slidePartPaths
    if (slideCount > maxSlideCount && slideCount > before.presentation.slidePartPaths.length) {
      throw new Error("The presentation has as many slides as it may have.")
    }
    // Only pictures, slides and the like weigh anything, and they bring parts. Who knows what a clipboard brings.
    const isHeavy =
      intent.kind === "elements.paste" ||
      hasNewParts(before, after) ||
      editor.savedSize > maxPptxBytes - ROOM_FOR_WORDS
    isFull = isHeavy && editor.sizeOf(after) > maxPptxBytes
    if (isFull) throw new Error("The presentation would become too large.")
  })
  if (!result.ok && !isFull && result.code !== "deck-full")
    throw new PresentationEditorSessionError("editor-failed", result.message)
  return result.ok
}

function hasNewParts(before: PptxSourceModel, after: PptxSourceModel): boolean {
  if (before.packageGraph.parts === after.packageGraph.parts) return false
  const known = new Set(before.packageGraph.parts)
  return after.packageGraph.parts.some((part) => !known.has(part))
}

/** What does the same where the history lacks the step. At its end nothing happens. */
const againOf = (stepped: ReturnType<EditorSession["undo"]>): PresentationIntent | undefined =>
  stepped.ok && stepped.again ? { kind: "history.restore", ...stepped.again } : undefined

/** What was inserted last lies over everything else on its slide. */
function newTextIn(document: PptxSourceModel, intent: PresentationIntent): string | null {
  if (intent.kind !== "shape.addTextBox" && intent.kind !== "diagram.addLabel") return null
  const { slideId } = intent
  return elementIdOf(slideId, requireSlide(document, slideId).shapes.at(-1)!)
}

function targetSlide(intent: PresentationIntent): string | undefined {
  if ("slideId" in intent) return intent.slideId
  if ("target" in intent) return intent.target.slideId
  if ("targets" in intent) return intent.targets[0]?.slideId
  if ("changes" in intent) return intent.changes[0]?.target.slideId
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
  const records = new Set(before.slides)
  const own = document.slides.filter((slide) => !records.has(slide))
  const described = new Set([...own.map(({ partPath }) => partPath), shown])
  return {
    slideIds,
    slides: await describeSlides(
      deck,
      changed.filter((slideId) => described.has(slideId))
    ),
    redrawnSlideIds: changed,
    drawing: await drawSlide(deck, shown),
    undo: editor.canUndo,
    redo: editor.canRedo
  }
}

/** One whose part is missing is left out. */
async function describeSlides(
  { editor: { document }, drawer }: OpenDeck,
  slideIds: readonly string[]
): Promise<readonly SlideState[]> {
  const numbers = new Map(document.presentation.slidePartPaths.map((id, place) => [id, place + 1]))
  const slides: SlideState[] = []
  for (const slideId of slideIds) {
    const slideNumber = numbers.get(slideId)
    if (slideNumber === undefined) continue
    const tables = await drawer.measureTables(document, slideNumber)
    const slide = projectSlide(document, slideNumber, tables)
    if (slide) slides.push(slide)
  }
  return slides
}

async function drawSlide(
  { editor: { document }, drawer }: OpenDeck,
  slideId: string | undefined
): Promise<SlideDrawing | null> {
  const place = document.presentation.slidePartPaths.findIndex((path) => path === slideId)
  const svg = place === -1 ? undefined : await drawer.draw(document, place + 1)
  return svg === undefined ? null : { slideId: slideId!, svg }
}
