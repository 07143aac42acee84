import { Listeners } from "#shared/helpers/values/Listeners.ts"
import type { ElementClipboard } from "#shared/records/presentations/clipboards.ts"
import type {
  DiagramRoute,
  EditorRequestKind,
  EditorRequests,
  SlidePlayback
} from "#shared/records/presentations/editorMessages.ts"
import type { PresentationIntent } from "#shared/records/presentations/PresentationIntent.ts"
import type { ElementState, SlideState } from "#shared/records/presentations/PresentationState.ts"
import { SlideFonts, SlidePictures, type SlideResources } from "../../slides-presenter/index.ts"
import { SlideInteraction } from "../selection/SlideInteraction.ts"
import { PresentationTextEditing } from "../text/PresentationTextEditing.ts"
import { DeckStore } from "./DeckStore.ts"
import {
  type EditorOpenFailure,
  presentationEditorFailure,
  reportEditorFailure
} from "./failures.ts"
import { IntentQueue, type IntentOutcome } from "./IntentQueue.ts"
import { NewTexts } from "./NewTexts.ts"
import { NotesDrafts } from "./NotesDrafts.ts"
import { PendingFormats } from "./PendingFormats.ts"
import { closedError, PresentationEditorClient } from "./PresentationEditorClient.ts"
import { targetOf } from "./targetOf.ts"

export type DeckSessionState =
  | { readonly kind: "opening" }
  | { readonly kind: "open"; readonly deck: DeckStore }
  | { readonly kind: "failed"; readonly failure: EditorOpenFailure }
  /** The worker is gone, and with it what no save has stored. */
  | { readonly kind: "crashed"; readonly deck: DeckStore }

export interface DeckSessionOptions {
  /** Nothing that is asked of it then changes the deck. */
  readonly isReadOnly: boolean
  /** Hears of each change that the deck has taken. */
  readonly onChange: () => void
  readonly start?: () => Worker
}

/** Of a deck that somebody has scrolled through, most are out of view. */
const MOST_SHOWN_SLIDES = 40

/** A deck while it is open in an editor: its worker, what the page knows of it, and its changes. */
export class DeckSession {
  readonly resources: SlideResources & { readonly pictures: SlidePictures } = {
    fonts: new SlideFonts(),
    pictures: new SlidePictures()
  }
  readonly formats = new PendingFormats()
  readonly texts = new PresentationTextEditing({
    applyIntent: (intent) => this.applyIntent(intent),
    previewText: (ask) => this.#ask("previewText", ask),
    findSlide: (slideId) => this.#findSlide(slideId)
  })
  readonly interaction = new SlideInteraction({
    applyIntent: (intent) => this.applyIntent(intent),
    settleTexts: () => this.texts.settle(),
    openNewText: (slide, element) => {
      const last = element.textParagraphs.at(-1)
      if (last) this.texts.begin(slide, last, last.text.length)
      this.newTexts.add(slide, element)
    },
    findSlide: (slideId) => this.#findSlide(slideId)
  })
  readonly newTexts = new NewTexts({
    texts: this.texts,
    interaction: this.interaction,
    applyIntent: (intent) => this.applyIntent(intent),
    findSlide: (slideId) => this.#findSlide(slideId)
  })
  readonly notes = new NotesDrafts(async (intent) => {
    // A letter that was typed and taken away again is no change, and no reason to save.
    const isSame = this.#findSlide(intent.slideId)?.notes === intent.text
    return isSame ? "committed" : await this.applyIntent(intent)
  })
  readonly #options: DeckSessionOptions
  readonly #queue = new IntentQueue(
    (intent) => this.#send(intent),
    () =>
      this.#now.kind === "open" &&
      !this.#options.isReadOnly &&
      !this.#now.deck.getSnapshot().hasProtectedFonts
  )
  readonly #listeners = new Listeners()
  #client: PresentationEditorClient | null = null
  #now: DeckSessionState = { kind: "opening" }
  /** Since the version that was stored last. */
  #changes: PresentationIntent[] = []

  constructor(options: DeckSessionOptions) {
    this.#options = options
  }

  readonly subscribe = this.#listeners.subscribe
  readonly getSnapshot = (): DeckSessionState => this.#now

  async open(pptx: Uint8Array<ArrayBuffer>, maxPptxBytes: number): Promise<void> {
    const client = new PresentationEditorClient({
      onMedia: (media) => this.resources.pictures.take(media),
      onCrash: (error) => this.#crash(error),
      start: this.#options.start
    })
    this.#client = client
    try {
      const opened = await client.ask("open", { pptx, maxPptxBytes }, [pptx.buffer])
      this.#change({ kind: "open", deck: new DeckStore(opened) })
    } catch (error) {
      if (this.#client === client && this.#now.kind === "opening") {
        const failure = presentationEditorFailure(error)
        this.#change({ kind: "failed", failure })
        if (failure === "open-failed") reportEditorFailure(error)
      }
    }
  }

  readonly applyIntent = (intent: PresentationIntent): Promise<IntentOutcome> =>
    this.#queue.applyIntent(intent)

  get isBusy(): boolean {
    return this.#queue.isBusy
  }

  /** As they are now, in their order. */
  readonly slides = (): readonly SlideState[] =>
    this.#now.kind === "open" ? this.#now.deck.getSnapshot().slides : []

  /** False when there is nothing to step to. An open text takes its own steps first. */
  readonly stepHistory = (direction: "undo" | "redo"): boolean => {
    if (this.texts[direction]()) return true
    if (this.#now.kind !== "open" || !this.#now.deck.getSnapshot()[direction]) return false
    if (this.texts.session) {
      if (direction === "redo" && this.texts.hasUncommittedText()) return false
      // What was taken back in it closes with it. The deck gets that to take back, and can bring it again.
      const hasTakenBack = this.texts.redoAll()
      // Its text is queued first, so that the step takes back the right thing.
      void this.texts.settle()
      if (hasTakenBack) this.applyIntent({ kind: "history.undo" }).catch(() => {})
    }
    this.applyIntent({ kind: `history.${direction}` }).catch(() => {})
    return true
  }

  /** Slides that come into view. */
  async drawSlides(slideIds: readonly string[]): Promise<void> {
    if (this.#now.kind !== "open") return
    const { deck } = this.#now
    const { revision } = deck.getSnapshot()
    const { slides, drawings } = await this.#ask("drawSlides", { slideIds })
    deck.takeDrawings(slides, drawings, revision)
  }

  /** What all slides have in common. The deck tells it to whoever shows it. */
  async describeDeck(): Promise<void> {
    if (this.#now.kind !== "open") return
    const { deck } = this.#now
    const { revision } = deck.getSnapshot()
    deck.takeCommon((await this.#ask("describeDeck", {})).deck, revision)
  }

  /** How the arrows of a diagram would run if its boxes lay there. */
  readonly routeDiagrams = async (
    ask: EditorRequests["routeDiagrams"]["ask"]
  ): Promise<readonly DiagramRoute[]> => (await this.#ask("routeDiagrams", ask)).routes

  /** As the deck has them now, after all that was asked of it before. Null when none can stand alone. */
  async copyElements(
    slide: SlideState,
    elements: readonly ElementState[]
  ): Promise<ElementClipboard | null> {
    await this.#queue.drained()
    const targets = elements.map((element) => targetOf(slide, element))
    return (await this.#ask("copy", { targets })).clipboard
  }

  async copySlide(slideId: string): Promise<EditorRequests["copySlide"]["answer"]> {
    await this.#settle()
    return await this.#ask("copySlide", { slideId })
  }

  /** With all that was changed up to now. */
  async describeShow(): Promise<readonly SlidePlayback[]> {
    await this.#settle()
    return (await this.#ask("describeShow", {})).slides
  }

  /** Gives the deck what is being typed, and leaves it open. */
  readonly commitTyping = async (): Promise<void> => {
    await Promise.all([this.texts.commit(), this.notes.commit()])
  }

  /** It holds changes that no save has stored yet. */
  readonly isDirty = (): boolean => this.hasChanges() || this.#typed().length > 0

  /** Apart from what is still being typed. */
  readonly hasChanges = (): boolean => this.#queue.isBusy || this.#changes.length > 0

  /** What no save has stored yet, with what is still being typed. Another worker can play it again. */
  readonly unsavedChanges = (): readonly PresentationIntent[] => [
    ...this.#changes,
    ...this.#typed()
  ]

  /** The deck with all changes up to now, and how many of them no save had stored. */
  async serialize(): Promise<{ readonly pptx: Blob; readonly changeCount: number }> {
    await this.#queue.drained()
    const changeCount = this.#changes.length
    const { pptx } = await this.#ask("serialize", {})
    return { pptx, changeCount }
  }

  /** So many of them are safe. */
  forgetChanges(count: number): void {
    this.#changes = this.#changes.slice(count)
  }

  /** Draws what another session of the deck shows, so that this one can take its place unseen. */
  async drawLike({ getSnapshot }: DeckSession): Promise<void> {
    const shown = getSnapshot()
    if (shown.kind !== "open" || this.#now.kind !== "open") return
    const { deck } = this.#now
    const known = new Set(this.slides().map(({ slideId }) => slideId))
    const slideIds = shown.deck.drawnSlideIds().filter((slideId) => known.has(slideId))
    // A worker that has ended says so by itself.
    await this.drawSlides(slideIds.slice(-MOST_SHOWN_SLIDES)).catch(() => {})
    const drawings = slideIds.flatMap((slideId) => deck.drawingOf(slideId)?.svg ?? [])
    await Promise.all(drawings.map((svg) => this.resources.fonts.load(svg)))
  }

  end(): void {
    this.#client?.end()
    this.#client = null
    this.resources.fonts.end()
    this.resources.pictures.end()
  }

  /** What the deck doesn't have yet. */
  #typed(): readonly PresentationIntent[] {
    return [...this.texts.uncommitted(), ...this.notes.uncommitted()]
  }

  /** The deck has all that was changed and typed up to now, or has refused it. */
  async #settle(): Promise<void> {
    await Promise.all([this.texts.settle(), this.notes.commit()])
    await this.#queue.drained()
  }

  #findSlide(slideId: string): SlideState | undefined {
    return this.slides().find((slide) => slide.slideId === slideId)
  }

  #ask<Kind extends EditorRequestKind>(
    kind: Kind,
    request: EditorRequests[Kind]["ask"]
  ): Promise<EditorRequests[Kind]["answer"]> {
    return this.#client?.ask(kind, request) ?? Promise.reject(closedError())
  }

  async #send(intent: PresentationIntent): Promise<IntentOutcome> {
    const answer = await this.#ask("applyIntent", { intent })
    if (answer.outcome !== "committed") return answer.outcome
    this.#changes.push(answer.again ?? intent)
    if (this.#now.kind === "open") {
      this.#now.deck.take(answer, intent.kind.startsWith("history."))
      this.texts.refreshPreview()
    }
    this.#options.onChange()
    return answer.outcome
  }

  #crash(error: unknown): void {
    const now = this.#now
    this.#change(
      now.kind === "open"
        ? { kind: "crashed", deck: now.deck }
        : { kind: "failed", failure: "worker-failed" }
    )
    reportEditorFailure(error)
  }

  #change(state: DeckSessionState): void {
    this.#now = state
    this.#listeners.tell()
  }
}
