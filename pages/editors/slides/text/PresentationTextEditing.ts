import { Listeners } from "#shared/helpers/values/Listeners.ts"
import type { TextFormatPatch } from "#shared/records/presentations/choices.ts"
import type { EditorRequests } from "#shared/records/presentations/editorMessages.ts"
import type { ParagraphState, SlideState } from "#shared/records/presentations/PresentationState.ts"
import type { IntentOutcome } from "../session/IntentQueue.ts"
import {
  type Draft,
  type DraftIntent,
  draftFor,
  type DrawnRuns,
  pendingIntentOf
} from "./model/draftFor.ts"
import {
  closeDraftHistoryGroup,
  type DraftHistory,
  emptyDraftHistory,
  endComposition,
  type InputKind,
  recordDraftHistory
} from "./model/draftHistory.ts"
import { type SharedFormat, splitDraftRun } from "./model/draftRuns.ts"
import { joinParagraphs, paragraphIndexOf } from "./model/EditedParagraph.ts"
import {
  type Affinity,
  openTextSession,
  presentationSessionFormat,
  selectedRange,
  sessionAt,
  spanSession,
  type TextEditingSession
} from "./model/TextEditingSession.ts"

/** The element as it looks with the draft, once the worker has drawn it. */
export interface TextPreview {
  readonly epoch: number
  readonly elementId: string
  readonly svg: string
  readonly revision: number
  readonly drawn: readonly DrawnRuns[]
}

export interface TextEditingState {
  /** Null when no text is open. */
  readonly session: TextEditingSession | null
  /** Stays until the deck itself looks like it. */
  readonly preview: TextPreview | null
  /** It has steps of its own to take. */
  readonly undo: boolean
  readonly redo: boolean
  /** Texts that the deck has refused. They are kept, and tried again at the next chance. */
  readonly refused: number
}

export interface TextEditingHost {
  readonly applyIntent: (intent: DraftIntent) => Promise<IntentOutcome>
  readonly previewText: (
    ask: EditorRequests["previewText"]["ask"]
  ) => Promise<EditorRequests["previewText"]["answer"]>
  /** Where the slide stands now. */
  readonly findSlide: (slideId: string) => SlideState | undefined
}

/** Whose text is open, and how it looks at the caret or where it is selected. */
export interface OpenText {
  readonly elementId: string
  readonly format: SharedFormat
}

/** What the hidden field showed when it spoke. */
export type InputMirror = Pick<TextEditingSession, "epoch" | "contentRevision">

/**
 * Text that is typed on slides. The deck hears of it when the person goes elsewhere; until then the worker draws
 * each letter without keeping it.
 */
export class PresentationTextEditing {
  readonly #host: TextEditingHost
  readonly #listeners = new Listeners()
  readonly #retained = new Map<string, TextEditingSession>()
  readonly #flushes = new Set<Promise<void>>()
  #state: TextEditingState = {
    session: null,
    preview: null,
    undo: false,
    redo: false,
    refused: 0
  }
  #history: DraftHistory = emptyDraftHistory()
  /** The session without the look that a menu only tries on it. */
  #unpreviewed: TextEditingSession | null = null
  #openText: { readonly name: string; readonly text: OpenText } | null = null
  #waitingPreview: (() => Promise<void>) | null = null
  #isPreviewing = false
  #isComposing = false

  constructor(host: TextEditingHost) {
    this.#host = host
  }

  readonly subscribe = this.#listeners.subscribe
  readonly getSnapshot = (): TextEditingState => this.#state

  get session(): TextEditingSession | null {
    return this.#state.session
  }

  /** The same record until it looks otherwise: whoever shows it isn't drawn again for each letter. */
  readonly getOpenText = (): OpenText | null => {
    const { session } = this
    if (!session) return null
    const { elementId, paragraphId } = session.paragraph.target
    const format = presentationSessionFormat(session)
    const name = JSON.stringify([paragraphId, format])
    if (this.#openText?.name !== name) this.#openText = { name, text: { elementId, format } }
    return this.#openText.text
  }

  /** Opens a paragraph, with the caret there. */
  begin(slide: SlideState, paragraph: ParagraphState, offset: number): void {
    const previous = this.#unpreviewed ?? this.session
    const key = retainedKey({ paragraph: { target: paragraph.target } })
    const retained = this.#retained.get(key)
    this.#retained.delete(key)
    this.#history = emptyDraftHistory()
    this.#unpreviewed = null
    const opened = openTextSession(joinParagraphs(slide, [paragraph]), offset)
    const isTheSame = retained?.paragraph.text === opened.paragraph.text
    this.#show(isTheSame ? { ...retained, anchor: opened.anchor, focus: opened.focus } : opened)
    // An empty placeholder isn't drawn yet, and a caret needs a place.
    this.#drawAgain()
    if (previous) void this.#flush(previous)
  }

  /** Takes over what the field says. Gives the session as it was when no file could hold the text. */
  write(
    text: string,
    anchor: number,
    focus: number,
    kind: InputKind = "typing"
  ): TextEditingSession | null {
    const { session } = this
    this.#isComposing = kind === "composition"
    if (!session) return null
    const hasText = text !== session.text
    const draft = hasText
      ? draftFor({ ...session, text, overrides: session.pending.overrides })
      : null
    if (hasText && !draft) return session
    const next = sessionAt(session, {
      anchor,
      focus,
      text,
      affinity: "upstream",
      ...(draft && { draftRuns: draft.runs })
    })
    if (
      next.contentRevision === session.contentRevision &&
      next.selectionVersion === session.selectionVersion
    ) {
      return session
    }
    if (hasText) {
      this.#history = recordDraftHistory(this.#history, session, {
        kind,
        before: session.text,
        after: text,
        recordedAt: performance.now()
      })
    }
    this.#unpreviewed = null
    this.#show(next)
    if (draft) this.#schedulePreview(next, draft)
    return next
  }

  readonly endComposition = (): void => {
    this.#isComposing = false
    this.#history = endComposition(this.#history, performance.now())
  }

  moveCaret(anchor: number, focus: number, affinity: Affinity): void {
    const { session } = this
    if (!session) return
    // An input method moves it with each letter.
    if (!this.#isComposing) this.#history = closeDraftHistoryGroup(this.#history)
    const next = sessionAt(session, { anchor, focus, affinity })
    if (next.selectionVersion !== session.selectionVersion) this.#show(next)
  }

  /** A field that still shows an older text has nothing to say. */
  selectFromInput({ epoch, contentRevision }: InputMirror, anchor: number, focus: number): void {
    const { session } = this
    if (session?.epoch !== epoch || session.contentRevision !== contentRevision) return
    if (anchor === session.anchor && focus === session.focus) return
    this.moveCaret(anchor, focus, focus < session.focus ? "upstream" : "downstream")
  }

  moveTo(slide: SlideState, paragraph: ParagraphState, offset: number): void {
    const own = this.session?.paragraph.target.paragraphId
    if (own === paragraph.target.paragraphId) this.moveCaret(offset, offset, "downstream")
    else this.begin(slide, paragraph, offset)
  }

  /** Edits neighbours as one text, and selects on to a place in one of them. Null when no text is open. */
  spanTo(
    slide: SlideState,
    paragraphs: readonly ParagraphState[],
    focus?: { readonly paragraph: ParagraphState; readonly offset: number }
  ): TextEditingSession | null {
    const session = this.#unpreviewed ?? this.session
    const spanned = session && spanSession(session, slide, paragraphs)
    if (!session || !spanned) return session
    const { past, future } = this.#history
    this.#history = {
      past: past.map(spanned.rebase),
      future: future.map(spanned.rebase),
      group: null
    }
    this.#unpreviewed = null
    const { session: wide } = spanned
    const widened = focus
      ? sessionAt(wide, {
          anchor: wide.anchor,
          focus: startOf(session, wide, paragraphs, focus.paragraph) + focus.offset,
          affinity: "downstream"
        })
      : wide
    // A drawing of the narrower text says nothing of this one.
    if (widened.contentRevision > 0) this.#redraw(widened)
    else {
      this.#show(widened)
      this.#drawAgain()
    }
    return this.session
  }

  /** Shows a look on the selection without keeping it; null ends that. */
  previewFormat(patch: TextFormatPatch | null): void {
    const session = this.#unpreviewed ?? this.session
    if (!session || session.anchor === session.focus) return
    if (!patch && !this.#unpreviewed) return
    this.#unpreviewed = patch && session
    this.#redraw(patch ? formatted(session, patch) : session)
  }

  /** Gives the selection a look, or what is typed next. */
  format(patch: TextFormatPatch): void {
    const session = this.#unpreviewed ?? this.session
    if (!session) return
    this.#unpreviewed = null
    if (session.anchor === session.focus) {
      const { base, overrides } = session.pending
      this.#show({ ...session, pending: { base, overrides: { ...overrides, ...patch } } })
      return
    }
    const { text } = session
    const input = { kind: "isolated", before: text, after: text, recordedAt: 0 } as const
    this.#history = recordDraftHistory(this.#history, session, input)
    this.#redraw(formatted(session, patch))
  }

  /** False when it has no step to take. */
  readonly undo = (): boolean => this.#step("past", "future")
  readonly redo = (): boolean => this.#step("future", "past")
  /** Whether that brings back something that the deck doesn't have. */
  readonly redoAll = (): boolean => {
    const { redo } = this.#state
    while (this.redo());
    return redo && this.session !== null && pendingIntentOf(this.session) !== null
  }

  readonly hasUncommittedText = (): boolean => this.uncommitted().length > 0

  /** What the deck doesn't have yet. */
  readonly uncommitted = (): readonly DraftIntent[] =>
    [...this.#retained.values(), this.#unpreviewed ?? this.session].flatMap(
      (session) => (session && pendingIntentOf(session)) ?? []
    )

  /** Gives the deck what was typed, and goes on at the same place. */
  readonly commit = async (): Promise<void> => {
    const session = this.#unpreviewed ?? this.session
    const draft = session && pendingIntentOf(session) && draftFor(session)
    if (!draft) return
    await this.#flush(session)
    const now = this.session
    // Somebody may have gone elsewhere, or typed on.
    if (now?.epoch !== session.epoch || this.#retained.has(retainedKey(session))) return
    const { slideId, elementId } = session.paragraph.target
    const slide = this.#host.findSlide(slideId)
    const first = paragraphIndexOf(session.paragraph.paragraphs[0]!)
    const [paragraph, ...others] =
      slide?.elements
        .flatMap((element) => [element, ...(element.table?.cells ?? [])])
        .find((element) => element.elementId === elementId)
        ?.textParagraphs.filter((one) => {
          const place = paragraphIndexOf(one) - first
          return place >= 0 && place < draft.drawn.length
        }) ?? []
    if (!slide || !paragraph) return
    this.#history = emptyDraftHistory()
    this.#unpreviewed = null
    const opened = openTextSession(joinParagraphs(slide, [paragraph, ...others]), 0)
    const { anchor, focus, affinity, text } = now
    this.#show(sessionAt(opened, { anchor, focus, affinity }))
    if (text !== opened.text) this.write(text, anchor, focus)
  }

  /** Ends the session, and waits until the deck has all texts, or has refused one. */
  readonly settle = async (): Promise<"settled" | "uncommitted"> => {
    const session = this.#unpreviewed ?? this.session
    const others = [...this.#retained.values()]
    this.#waitingPreview = null
    this.#history = emptyDraftHistory()
    this.#unpreviewed = null
    if (session) {
      this.#change({ ...this.#state, session: null })
      void this.#flush(session)
    }
    for (const other of others) void this.#flush(other)
    return await this.flushed()
  }

  /** Waits until the deck has all texts that were left, or has refused one. */
  readonly flushed = async (): Promise<"settled" | "uncommitted"> => {
    // One that fails may have begun another.
    while (this.#flushes.size > 0) await Promise.all(this.#flushes)
    return this.#retained.size === 0 ? "settled" : "uncommitted"
  }

  /** The deck has changed, and with it maybe how the open text looks. */
  readonly refreshPreview = (): void => this.#drawAgain()

  #step(from: "past" | "future", to: "past" | "future"): boolean {
    const { session } = this
    const history = this.#history
    const snapshot = history[from].at(-1)
    if (!session || !snapshot) return false
    const { text, draftRuns, anchor, focus } = session
    this.#history = {
      ...history,
      [from]: history[from].slice(0, -1),
      [to]: [...history[to], { text, draftRuns, anchor, focus }],
      group: null
    }
    this.#unpreviewed = null
    this.#redraw({ ...session, ...snapshot, selectionVersion: session.selectionVersion + 1 })
    return true
  }

  /** With another look or text than before. */
  #redraw(session: TextEditingSession): void {
    this.#show({ ...session, contentRevision: session.contentRevision + 1 })
    this.#drawAgain()
  }

  #drawAgain(): void {
    const { session } = this
    const draft = session && draftFor(session)
    if (draft) this.#schedulePreview(session, draft)
  }

  #show(session: TextEditingSession): void {
    this.#change({ ...this.#state, session })
  }

  #change(state: TextEditingState): void {
    const { past, future } = this.#history
    const isOpen = state.session !== null
    this.#state = { ...state, undo: isOpen && past.length > 0, redo: isOpen && future.length > 0 }
    this.#listeners.tell()
  }

  /** While one is being drawn, only the latest waits. */
  #schedulePreview(
    { epoch, contentRevision: revision, paragraph }: TextEditingSession,
    { intent, drawn }: Draft
  ): void {
    this.#waitingPreview = async () => {
      const { svg } = await this.#host.previewText({ intent, revision })
      const { session } = this
      if (session?.epoch !== epoch) return
      const { elementId } = paragraph.target
      this.#change({ ...this.#state, preview: { epoch, elementId, svg, revision, drawn } })
    }
    void this.#drawPreviews()
  }

  async #drawPreviews(): Promise<void> {
    if (this.#isPreviewing) return
    this.#isPreviewing = true
    while (this.#waitingPreview) {
      const draw = this.#waitingPreview
      this.#waitingPreview = null
      // The worker draws one after the other.
      await draw().catch(() => {})
    }
    this.#isPreviewing = false
  }

  #flush(session: TextEditingSession): Promise<void> {
    const flush = this.#commit(session).finally(() => this.#flushes.delete(flush))
    this.#flushes.add(flush)
    return flush
  }

  async #commit(session: TextEditingSession): Promise<void> {
    const intent = pendingIntentOf(session)
    const key = retainedKey(session)
    if (intent) {
      const slide = this.#host.findSlide(intent.target.slideId)
      const slideNumber = slide?.slideNumber ?? intent.target.slideNumber
      const target = { ...intent.target, slideNumber }
      const outcome = await this.#host.applyIntent({ ...intent, target }).catch(() => "failed")
      if (outcome === "committed") this.#retained.delete(key)
      else this.#retained.set(key, session)
    }
    const { preview } = this.#state
    this.#change({
      ...this.#state,
      preview: preview?.epoch === session.epoch ? null : preview,
      refused: this.#retained.size
    })
  }
}

const retainedKey = ({
  paragraph: { target }
}: {
  readonly paragraph: { readonly target: ParagraphState["target"] }
}): string => target.paragraphId

const formatted = (session: TextEditingSession, patch: TextFormatPatch): TextEditingSession => ({
  ...session,
  draftRuns: splitDraftRun(session.paragraph, session.draftRuns, selectedRange(session), patch)
})

/** Where a neighbour begins in the wider text. What was open before may be longer by now than the deck knows. */
function startOf(
  { paragraph }: TextEditingSession,
  { text }: TextEditingSession,
  paragraphs: readonly ParagraphState[],
  { target: { paragraphId } }: ParagraphState
): number {
  const places = paragraphs.map(({ target }) => target.paragraphId)
  const wanted = places.indexOf(paragraphId)
  return wanted < places.indexOf(paragraph.target.paragraphId)
    ? lengthOf(paragraphs.slice(0, wanted))
    : text.length + 1 - lengthOf(paragraphs.slice(wanted))
}

/** With the break behind each. */
const lengthOf = (paragraphs: readonly ParagraphState[]): number =>
  paragraphs.reduce((sum, { text }) => sum + text.length + 1, 0)
