import type { RendererRunProperties } from "../../model/RendererText.ts"

/** A piece of one line that one run gives. */
export interface Segment {
  readonly text: string
  readonly properties: RendererRunProperties
  readonly runIndex: number
  /** Where it begins in the run's text. */
  readonly sourceStart: number
  readonly tab?: {
    readonly width: number
    /** From where the line begins. */
    readonly end: number
  }
}

/** A piece of a run that no line break cuts, unless it is too long for a line of its own. */
export interface Token extends Omit<Segment, "tab"> {
  /** In pixels; of a tab 0 until its line is known. */
  readonly width: number
  readonly tabEnd?: number
}

/** Joins what follows on each other in one run. */
export function mergeSegments(tokens: readonly Token[]): readonly Segment[] {
  const segments: Segment[] = []
  let texts: string[] = []
  let last: Token | undefined
  let end = 0
  const close = () => {
    if (!last) return
    const { properties, runIndex } = last
    const text = texts.length === 1 ? texts[0]! : texts.join("")
    segments.push({ text, properties, runIndex, sourceStart: end - text.length })
    last = undefined
  }
  for (const token of tokens) {
    const { text, properties, runIndex, sourceStart, tabEnd, width } = token
    if (tabEnd !== undefined) {
      close()
      segments.push({ text, properties, runIndex, sourceStart, tab: { width, end: tabEnd } })
      continue
    }
    if (last?.properties !== properties || last.runIndex !== runIndex || end !== sourceStart) {
      close()
      texts = []
    }
    last = token
    texts.push(text)
    end = sourceStart + text.length
  }
  close()
  return segments
}

/** Apart from what no one sees at the end of a line, tabs included. */
export function splitTrailingSpaces(segments: readonly Segment[]): {
  readonly segments: readonly Segment[]
  readonly trailing: readonly Segment[]
} {
  let count = segments.length
  while (count > 0) {
    const last = segments[count - 1]!
    const text = last.tab ? "" : last.text.trimEnd()
    if (text === last.text) break
    if (text !== "") {
      const blanks = {
        ...last,
        text: last.text.slice(text.length),
        sourceStart: last.sourceStart + text.length
      }
      return {
        segments: [...segments.slice(0, count - 1), { ...last, text }],
        trailing: [blanks, ...segments.slice(count)]
      }
    }
    count--
  }
  if (count === segments.length) return { segments, trailing: NONE }
  return { segments: segments.slice(0, count), trailing: segments.slice(count) }
}

const NONE: readonly Segment[] = []
