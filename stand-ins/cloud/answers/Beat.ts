import type { StatePatch } from "#shared/helpers/state-patch/index.ts"
import type { ChatStreamPart } from "#shared/records/chat/index.ts"

/** Changes within what is being written, never all of it. */
export type MessagePatches = readonly StatePatch<never>[]

/** Something that an answer does, so many milliseconds after it began. */
export type Beat =
  | { readonly at: number; readonly patches: MessagePatches }
  /** Adds to the end of a text, piece by piece. */
  | { readonly at: number; readonly path: string; readonly text: string; readonly pace: Pace }
  /** Something beside the message itself. */
  | {
      readonly at: number
      readonly part: Extract<ChatStreamPart, { type: "canvas" | "disclaimer" }>
    }

/** How a text is written: about forty pieces a second of 3 to 12 characters, or larger ones. */
export interface Pace {
  readonly everyMs: number
  readonly timesLarger: number
}

export const usualPace: Pace = { everyMs: 25, timesLarger: 1 }

/** One piece of the reply. */
export type Step = Exclude<Beat, { readonly text: string }>

/** All that an answer does, in its order. The same beats give the same steps. */
export function* stepsOf(beats: readonly Beat[]): Generator<Step> {
  for (const beat of beats) {
    if ("text" in beat) yield* writeText(beat)
    else yield beat
  }
}

/** What the answer has done after so many milliseconds. */
export function stepsUntil(beats: readonly Beat[], elapsed: number): Step[] {
  const steps: Step[] = []
  for (const step of stepsOf(beats)) {
    if (step.at > elapsed) break
    steps.push(step)
  }
  return steps
}

/** The same beats without any time between them. They still come after the beginning, one by one. */
export const atOnce = (beats: readonly Beat[]): readonly Beat[] =>
  beats.map((beat) =>
    "text" in beat ? { ...beat, at: 1, pace: { ...beat.pace, everyMs: 0 } } : { ...beat, at: 1 }
  )

/** The same beats in a third of the time. */
export const accelerated = (beats: readonly Beat[]): readonly Beat[] =>
  beats.map((beat) => {
    const at = Math.ceil(beat.at / 3)
    if (!("text" in beat)) return { ...beat, at }
    // Rounded down, or a text would end after what follows it.
    return { ...beat, at, pace: { ...beat.pace, everyMs: Math.floor(beat.pace.everyMs / 3) } }
  })

/** The same beats with so many times the time between them. */
export const slowed = (beats: readonly Beat[], times: number): readonly Beat[] =>
  beats.map((beat) => {
    const at = beat.at * times
    if (!("text" in beat)) return { ...beat, at }
    return { ...beat, at, pace: { ...beat.pace, everyMs: beat.pace.everyMs * times } }
  })

/** When the last of them is done. */
export function endOfBeats(beats: readonly Beat[]): number {
  let end = 0
  for (const { at } of stepsOf(beats)) end = at
  return end
}

/** When the text is written, counted from the answer's beginning. */
export function endOfText(text: string, at: number, pace: Pace): number {
  let end = at
  for (const step of writeText({ at, path: "", text, pace })) end = step.at
  return end
}

function* writeText({
  at,
  path,
  text,
  pace
}: Extract<Beat, { readonly text: string }>): Generator<Step> {
  let [start, count] = [0, 0]
  while (start < text.length) {
    const size = (3 + ((count * 7) % 10)) * pace.timesLarger
    let end = start + size
    // Never between the two halves of one character.
    if (isFirstHalf(text.charCodeAt(end - 1))) end++
    const value = text.slice(start, end)
    yield { at: at + count * pace.everyMs, patches: [{ op: "append", path, value }] }
    start = end
    count++
  }
}

const isFirstHalf = (code: number): boolean => code >= 0xd8_00 && code < 0xdc_00
