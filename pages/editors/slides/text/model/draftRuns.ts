import type { ColorChoice, TextFormatPatch } from "#shared/records/presentations/choices.ts"
import {
  type DraftRunRecord,
  LINE_BREAK,
  PARAGRAPH_BREAK
} from "#shared/records/presentations/intents/textIntents.ts"
import type { TextFormatState } from "#shared/records/presentations/PresentationState.ts"
import { unknownFormat, type EditedParagraph } from "./EditedParagraph.ts"

/** A piece of a draft, which goes on from one run of the paragraph. Each break is a piece of its own. */
export type DraftRun = DraftRunRecord

export interface TextRange {
  readonly start: number
  readonly end: number
}

type Runs = Pick<EditedParagraph, "runs">

/** Of several texts. Null where they differ. */
export type SharedFormat = { readonly [Key in keyof TextFormatState]: TextFormatState[Key] | null }

/** A field that nobody has written over. What is typed beside it is no part of it. */
const isField = ({ runs }: Runs, { fromRunIndex, text }: DraftRun): boolean => {
  const run = runs[fromRunIndex]
  return run?.isField === true && run.text === text
}

export const isBreak = (text: string): boolean => text === PARAGRAPH_BREAK || text === LINE_BREAK

export const textOf = (draft: readonly DraftRun[]): string => draft.map(({ text }) => text).join("")

export function runStartsOf(draft: readonly Pick<DraftRun, "text">[]): readonly number[] {
  let start = 0
  return draft.map(({ text }) => {
    const own = start
    start += text.length
    return own
  })
}

/** The paragraph as it is. */
export const initialRunsOf = ({ runs }: Runs): readonly DraftRun[] =>
  runs.length === 0
    ? [{ fromRunIndex: 0, text: "" }]
    : joinDraftRuns(
        { runs },
        runs.map(({ text }, fromRunIndex) => ({ fromRunIndex, text }))
      )

/** Without empty pieces, and those of one look in one. */
export function joinDraftRuns(paragraph: Runs, draft: readonly DraftRun[]): readonly DraftRun[] {
  const joined: DraftRun[] = []
  for (const run of draft) {
    const last = joined.at(-1)
    if (run.text === "") continue
    if (last && isAlike(last, run) && !isField(paragraph, last) && !isField(paragraph, run))
      joined[joined.length - 1] = { ...last, text: last.text + run.text }
    else joined.push(run)
  }
  return joined.length > 0 ? joined : draft.slice(0, 1)
}

const isAlike = (a: DraftRun, b: DraftRun): boolean =>
  a.fromRunIndex === b.fromRunIndex &&
  !isBreak(a.text) &&
  !isBreak(b.text) &&
  (a.patch === b.patch || JSON.stringify(a.patch) === JSON.stringify(b.patch))

/** Which piece takes what is inserted: the earlier one of two. */
export function insertionFragmentIndex(
  paragraph: Runs,
  draft: readonly DraftRun[],
  starts: readonly number[],
  offset: number
): number {
  const touches = ({ text }: DraftRun, place: number) =>
    starts[place]! <= offset && offset <= starts[place]! + text.length
  const hosts = (run: DraftRun, place: number) =>
    touches(run, place) && !isBreak(run.text) && !isField(paragraph, run)
  const filled = draft.findIndex((run, place) => run.text !== "" && hosts(run, place))
  if (filled !== -1) return filled
  const empty = draft.findLastIndex(hosts)
  if (empty !== -1) return empty
  const beside = draft.findLastIndex(touches)
  return beside === -1 ? draft.length - 1 : beside
}

/** Whose look is taken by what is typed into a piece. Behind a break one goes on as before it. */
export function lookOf(draft: readonly DraftRun[], place: number): DraftRun {
  const run = draft[place]!
  if (!isBreak(run.text)) return run
  const before = draft.slice(0, place).findLast(({ text }) => !isBreak(text))
  return before?.fromRunIndex === run.fromRunIndex ? before : run
}

/** How a piece looks. */
export const fragmentReads = ({ runs }: Runs, { fromRunIndex, patch }: DraftRun): TextFormatState =>
  withPatches(runs[fromRunIndex]?.computed ?? unknownFormat, [patch])

type PatchOf<Look> = { readonly [Key in keyof Look]?: Look[Key] | undefined }

/** One after the other. What a patch lacks stays as it is. */
export function withPatches<Look extends object>(
  look: Look,
  patches: readonly (PatchOf<Look> | undefined)[]
): Look {
  const changes = patches.flatMap((patch) => Object.entries(patch ?? {}))
  return { ...look, ...Object.fromEntries(changes.filter(([, value]) => value !== undefined)) }
}

/** Of what is typed there. */
export function styleAt(paragraph: Runs, draft: readonly DraftRun[], offset: number): SharedFormat {
  const place = insertionFragmentIndex(paragraph, draft, runStartsOf(draft), offset)
  return draft[place] ? fragmentReads(paragraph, lookOf(draft, place)) : unknownFormat
}

export function styleOver(
  paragraph: Runs,
  draft: readonly DraftRun[],
  { start, end }: TextRange
): SharedFormat {
  const starts = runStartsOf(draft)
  const covered = draft.filter(({ text }, place) => {
    const from = starts[place]!
    return !isBreak(text) && Math.max(from, start) < Math.min(from + text.length, end)
  })
  if (covered.length === 0) return styleAt(paragraph, draft, start)
  return agreedFormat(covered.map((run) => fragmentReads(paragraph, run)))
}

/** What all have in common. */
export function agreedFormat(formats: readonly TextFormatState[]): SharedFormat {
  const agreed = <Key extends keyof TextFormatState>(key: Key): TextFormatState[Key] | null => {
    const [first, ...others] = formats.map((format) => format[key])
    return first !== undefined && others.every((other) => other === first) ? first : null
  }
  return {
    bold: agreed("bold"),
    italic: agreed("italic"),
    underline: agreed("underline"),
    color: agreedColor(formats.map(({ color }) => color)),
    fontSize: agreed("fontSize"),
    typeface: agreed("typeface")
  }
}

export function agreedColor(colors: readonly (ColorChoice | null)[]): ColorChoice | null {
  const [first = null, ...others] = colors
  const key = JSON.stringify(first)
  return others.every((other) => JSON.stringify(other) === key) ? first : null
}

/** A colour always counts: a theme's may look the same and be another. */
export const formatDiffers = (format: TextFormatState, patch: TextFormatPatch): boolean =>
  patch.color !== undefined ||
  (["bold", "italic", "underline", "fontSize", "typeface"] as const).some(
    (key) => patch[key] !== undefined && patch[key] !== format[key]
  )

/** The draft with another look in a range. */
export function splitDraftRun(
  paragraph: Runs,
  draft: readonly DraftRun[],
  range: TextRange,
  patch: TextFormatPatch
): readonly DraftRun[] {
  const starts = runStartsOf(draft)
  return draft.flatMap((run, place) => {
    const { text } = run
    const from = Math.max(range.start - starts[place]!, 0)
    const to = Math.min(range.end - starts[place]!, text.length)
    const stays =
      from >= to || isBreak(text) || !formatDiffers(fragmentReads(paragraph, run), patch)
    if (stays) return [run]
    return [
      { ...run, text: text.slice(0, from) },
      { ...run, text: text.slice(from, to), patch: { ...run.patch, ...patch } },
      { ...run, text: text.slice(to) }
    ].filter((piece) => piece.text !== "")
  })
}
