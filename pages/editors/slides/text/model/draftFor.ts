/*
 * Turns the pieces of a draft into the intent that brings them to the deck, together with the
 * places where the runs of each resulting paragraph start. `draftFor` resolves the pieces,
 * compares them with the untouched paragraph and chooses the kind of intent; `pendingIntentOf`
 * does this for a session and drops an intent that would change nothing. Paragraph starts count in
 * the whole text, run starts within their paragraph.
 */
import type { TextAlignChoice, TextFormatPatch } from "#shared/records/presentations/choices.ts"
import { PARAGRAPH_BREAK } from "#shared/records/presentations/intents/textIntents.ts"
import type { IntentOf } from "#shared/records/presentations/PresentationIntent.ts"
import { type DraftRun, initialRunsOf, runStartsOf } from "./draftRuns.ts"
import type { EditedParagraph } from "./EditedParagraph.ts"
import { resolveTypedRewrite } from "./rewriteDraft.ts"
import type { TextEditingSession } from "./TextEditingSession.ts"

export type DraftIntent = IntentOf<"text.replaceRuns" | "text.seedParagraph">

/** Of one paragraph as it is drawn. */
export interface DrawnRuns {
  /** In the whole text. */
  readonly start: number
  /** Of its runs, from there on. */
  readonly runStarts: readonly number[]
}

/**
 * `runs` holds the resolved pieces even where the intent has null for them.
 */
export interface Draft {
  readonly intent: DraftIntent
  readonly runs: readonly DraftRun[]
  /** The paragraphs that the text has become. */
  readonly drawn: readonly DrawnRuns[]
}

interface DraftText {
  readonly paragraph: EditedParagraph
  readonly draftRuns: readonly DraftRun[]
  readonly text: string
  readonly align?: TextAlignChoice | undefined
  readonly overrides?: TextFormatPatch
}

/** How a typed text is previewed and committed. Null for one that no file can hold. */
export function draftFor({
  paragraph,
  draftRuns,
  text,
  align,
  overrides = {}
}: DraftText): Draft | null {
  const runs = resolveTypedRewrite(paragraph, draftRuns, text, overrides)
  if (!runs) return null
  // Compared by content, since resolving may build new objects. Unchanged text keeps the run
  // starts of the paragraphs themselves, because the initial pieces have lost empty runs and may
  // have joined others.
  const isUnchanged = JSON.stringify(runs) === JSON.stringify(initialRunsOf(paragraph))
  const { target, paragraphs } = paragraph
  const aligned = align && { align }
  // A seed carries text but no runs, so a patch on any piece would be lost in it.
  const isPlain = runs.every(({ patch }) => patch === undefined)
  return {
    runs,
    drawn: isUnchanged ? committedRunsOf(paragraph) : drawnRunsOf(runs),
    intent:
      paragraph.runs.length === 0 && isPlain
        ? { kind: "text.seedParagraph", target, text, ...aligned }
        : {
            kind: "text.replaceRuns",
            target,
            paragraphCount: paragraphs.length,
            before: paragraph.text,
            runs: isUnchanged ? null : [...runs],
            ...aligned
          }
  }
}

/** Each piece becomes a run, and a paragraph break none. */
function drawnRunsOf(runs: readonly DraftRun[]): readonly DrawnRuns[] {
  const starts = runStartsOf(runs)
  const drawn: { readonly start: number; readonly runStarts: number[] }[] = [
    { start: 0, runStarts: [] }
  ]
  // With a break of one character, the pieces "ab", "c", break, "de" start at 0, 2, 3 and 4. They
  // give a paragraph at 0 with runs at 0 and 2, and one at 4 with a run at 0.
  for (const [place, { text }] of runs.entries()) {
    const { start, runStarts } = drawn.at(-1)!
    if (text === PARAGRAPH_BREAK) drawn.push({ start: starts[place]! + 1, runStarts: [] })
    else if (text !== "") runStarts.push(starts[place]! - start)
  }
  return drawn
}

export function committedRunsOf({
  paragraphs
}: Pick<EditedParagraph, "paragraphs">): readonly DrawnRuns[] {
  let start = 0
  return paragraphs.map(({ text, runs }) => {
    const drawn = { start, runStarts: runs.map((run) => run.start) }
    start += text.length + 1
    return drawn
  })
}

/**
 * An alignment alone is enough to make a draft count.
 */
export const isEmptyDraft = (intent: DraftIntent): boolean =>
  intent.align === undefined &&
  (intent.kind === "text.seedParagraph" ? intent.text === "" : intent.runs === null)

/** What the deck doesn't have yet. */
export function pendingIntentOf(session: TextEditingSession): DraftIntent | null {
  // A text typed and then taken back has a revision above 0, so the draft itself still has to be
  // checked.
  if (session.contentRevision === 0) return null
  const draft = draftFor(session)
  return draft && !isEmptyDraft(draft.intent) ? draft.intent : null
}
