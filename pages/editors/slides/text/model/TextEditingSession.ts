import type { TextAlignChoice, TextFormatPatch } from "#shared/records/presentations/choices.ts"
import type { SlideState } from "#shared/records/presentations/PresentationState.ts"
import {
  type DraftRun,
  initialRunsOf,
  joinDraftRuns,
  type SharedFormat,
  styleAt,
  styleOver
} from "./draftRuns.ts"
import { type EditedParagraph, joinParagraphs, paragraphIndexOf } from "./EditedParagraph.ts"

/** Where a line wraps: at the end of the upper line, or at the start of the lower one. */
export type Affinity = "upstream" | "downstream"

/** A text that is typed into, until the deck has it. */
export interface TextEditingSession {
  readonly paragraph: EditedParagraph
  readonly text: string
  readonly draftRuns: readonly DraftRun[]
  readonly anchor: number
  readonly focus: number
  readonly affinity: Affinity
  readonly align?: TextAlignChoice
  readonly pending: {
    /** Of the text at the caret. */
    readonly base: SharedFormat
    /** Chosen there, for what is typed next. */
    readonly overrides: TextFormatPatch
  }
  /** Counts changes of text and look, … */
  readonly contentRevision: number
  /** … and those of the selection. */
  readonly selectionVersion: number
  /** Tells it from all others. */
  readonly epoch: number
}

let latestEpoch = 0

export function openTextSession(paragraph: EditedParagraph, offset: number): TextEditingSession {
  const draftRuns = initialRunsOf(paragraph)
  const caret = clamp(offset, paragraph.text)
  return {
    paragraph,
    text: paragraph.text,
    draftRuns,
    anchor: caret,
    focus: caret,
    affinity: "downstream",
    pending: { base: styleAt(paragraph, draftRuns, caret), overrides: {} },
    contentRevision: 0,
    selectionVersion: 0,
    epoch: ++latestEpoch
  }
}

const clamp = (offset: number, text: string): number => Math.min(Math.max(offset, 0), text.length)

export interface SessionChange extends Pick<TextEditingSession, "anchor" | "focus" | "affinity"> {
  readonly draftRuns?: readonly DraftRun[]
  readonly text?: string
}

export function sessionAt(
  base: TextEditingSession,
  { text = base.text, draftRuns = base.draftRuns, affinity, ...selection }: SessionChange
): TextEditingSession {
  const anchor = clamp(selection.anchor, text)
  const focus = clamp(selection.focus, text)
  const hasMoved = anchor !== base.anchor || focus !== base.focus || affinity !== base.affinity
  return {
    ...base,
    text,
    draftRuns,
    anchor,
    focus,
    affinity,
    contentRevision: base.contentRevision + (text === base.text ? 0 : 1),
    selectionVersion: base.selectionVersion + (hasMoved ? 1 : 0),
    pending: { ...base.pending, base: styleAt(base.paragraph, draftRuns, focus) }
  }
}

/** From the smaller to the larger end. */
export const selectedRange = ({ anchor, focus }: TextEditingSession) => ({
  start: Math.min(anchor, focus),
  end: Math.max(anchor, focus)
})

/** What the format controls show. */
export function presentationSessionFormat(session: TextEditingSession): SharedFormat {
  const { paragraph, draftRuns, anchor, focus, pending } = session
  if (anchor !== focus) return styleOver(paragraph, draftRuns, selectedRange(session))
  const chosen = Object.entries(pending.overrides).filter(([, value]) => value !== undefined)
  return { ...pending.base, ...Object.fromEntries(chosen) }
}

export interface SpannedSession {
  readonly session: TextEditingSession
  /** Brings what was remembered of the narrower text over to the wider one. */
  readonly rebase: <
    Part extends Pick<TextEditingSession, "text" | "draftRuns" | "anchor" | "focus">
  >(
    part: Part
  ) => Part
}

/** The session over more paragraphs of its element. Null where they don't enclose it without a gap. */
export function spanSession(
  session: TextEditingSession,
  slide: Pick<SlideState, "slideId" | "slideNumber">,
  paragraphs: readonly EditedParagraph["paragraphs"][number][]
): SpannedSession | null {
  const [first, ...others] = paragraphs
  const own = session.paragraph.paragraphs
  const before = paragraphs.findIndex(
    ({ target }) => target.paragraphId === own[0]!.target.paragraphId
  )
  const isWhole = own.every((one, place) => {
    const { paragraphId } = paragraphs[before + place]?.target ?? {}
    return paragraphId === one.target.paragraphId
  })
  const follows = paragraphs.every(
    (one, place) =>
      place === 0 || paragraphIndexOf(one) === paragraphIndexOf(paragraphs[place - 1]!) + 1
  )
  if (!first || before === -1 || !isWhole || !follows) return null
  const paragraph = joinParagraphs(slide, [first, ...others])
  const all = initialPieces(paragraph)
  // The breaks between paragraphs are runs, too.
  const firstRun = countRuns(paragraphs.slice(0, before)) + before
  const runCount = countRuns(own) + own.length - 1
  const head = all.filter(({ fromRunIndex }) => fromRunIndex < firstRun)
  const tail = all.filter(({ fromRunIndex }) => fromRunIndex >= firstRun + runCount)
  const shift = head.reduce((sum, { text }) => sum + text.length, 0)
  const rebase: SpannedSession["rebase"] = (part) => {
    const moved = part.draftRuns.map(({ fromRunIndex, text, patch }) => ({
      fromRunIndex: fromRunIndex + firstRun,
      text,
      ...(patch && { patch })
    }))
    const draftRuns = joinDraftRuns(paragraph, [...head, ...moved, ...tail])
    return {
      ...part,
      draftRuns,
      text: draftRuns.map(({ text }) => text).join(""),
      anchor: part.anchor + shift,
      focus: part.focus + shift
    }
  }
  return { session: { ...rebase(session), paragraph }, rebase }
}

const initialPieces = ({ runs }: EditedParagraph): readonly DraftRun[] =>
  runs.map(({ text }, fromRunIndex) => ({ fromRunIndex, text }))

const countRuns = (paragraphs: EditedParagraph["paragraphs"]): number =>
  paragraphs.reduce((sum, { runs }) => sum + runs.length, 0)
