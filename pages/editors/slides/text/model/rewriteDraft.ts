import type { TextFormatPatch } from "#shared/records/presentations/choices.ts"
import {
  type DraftRun,
  insertionFragmentIndex,
  isBreak,
  joinDraftRuns,
  lookOf,
  runStartsOf,
  splitDraftRun,
  textOf
} from "./draftRuns.ts"
import type { EditedParagraph } from "./EditedParagraph.ts"

export interface TextChange {
  readonly start: number
  readonly removed: string
  readonly inserted: string
}

/** Of whole characters: two smileys have their first half in common. */
export function diffText(before: string, after: string): TextChange {
  const shorter = Math.min(before.length, after.length)
  let start = 0
  while (start < shorter && before[start] === after[start]) start++
  if (isInsidePair(before, start) || isInsidePair(after, start)) start--
  let same = 0
  while (same < shorter - start && before.at(-1 - same) === after.at(-1 - same)) same++
  if (isInsidePair(before, before.length - same) || isInsidePair(after, after.length - same)) same--
  return {
    start,
    removed: before.slice(start, before.length - same),
    inserted: after.slice(start, after.length - same)
  }
}

const isInsidePair = (text: string, at: number): boolean =>
  /^[\uDC00-\uDFFF]/.test(text[at] ?? "") && /^[\uD800-\uDBFF]/.test(text[at - 1] ?? "")

/** No file can hold them. */
// oxlint-disable-next-line no-control-regex -- that is what it looks for
const UNWRITABLE = /[\0-\u{8}\f\u{E}-\u{1F}\uFFFE\uFFFF]/u

/** The draft with another text, whose new letters look like those beside them. Null for one that can't be written. */
export function resolveParagraphRewrite(
  paragraph: Pick<EditedParagraph, "runs">,
  draft: readonly DraftRun[],
  text: string
): readonly DraftRun[] | null {
  if (UNWRITABLE.test(text)) return null
  const { start, removed, inserted } = diffText(textOf(draft), text)
  const end = start + removed.length
  const starts = runStartsOf(draft)
  // What is typed over a word looks like the word.
  const replaced = draft.findIndex(
    (run, place) =>
      !isBreak(run.text) && starts[place]! < end && starts[place]! + run.text.length > start
  )
  const host = replaced === -1 ? insertionFragmentIndex(paragraph, draft, starts, start) : replaced
  return joinDraftRuns(
    paragraph,
    draft.flatMap((run, place) => {
      const cut = (at: number) => Math.min(Math.max(at - starts[place]!, 0), run.text.length)
      const { fromRunIndex, patch } = lookOf(draft, place)
      const typed = (place === host ? inserted : "")
        .split(BREAKS)
        .map((piece): DraftRun =>
          isBreak(piece) ? { fromRunIndex, text: piece } : { fromRunIndex, text: piece, patch }
        )
      return [
        { ...run, text: run.text.slice(0, cut(start)) },
        ...typed,
        { ...run, text: run.text.slice(cut(end)) }
      ]
    })
  )
}

/** Keeps the breaks between the texts. */
const BREAKS = /([\n\v])/

/** The same, with what was chosen at the caret on what was typed there. */
export function resolveTypedRewrite(
  paragraph: EditedParagraph,
  draft: readonly DraftRun[],
  text: string,
  patch: TextFormatPatch
): readonly DraftRun[] | null {
  const rewrite = resolveParagraphRewrite(paragraph, draft, text)
  if (!rewrite || Object.keys(patch).length === 0) return rewrite
  const { start, inserted } = diffText(textOf(draft), text)
  const range = { start, end: start + inserted.length }
  return joinDraftRuns(paragraph, splitDraftRun(paragraph, rewrite, range, patch))
}
