import type { BidiClass } from "./bidiClassOf.ts"

const CLOSING = new Map(
  ["()", "[]", "{}", "⟨⟩", "〈〉", "《》", "「」", "『』", "【】", "（）"].map(
    ([open, close]) => [open!, close!] as const
  )
)
const OPENING = new Map(Array.from(CLOSING, ([open, close]) => [close, open]))
/** The algorithm stops at a line with more that are open at once. */
const MOST_OPEN = 63

/** Pairs that belong together, in the order in which they open. */
export function findBrackets(
  text: string,
  classes: readonly BidiClass[]
): readonly (readonly [open: number, close: number])[] {
  const pairs: [number, number][] = []
  const open: number[] = []
  for (let at = 0; at < text.length; at++) {
    if (classes[at] !== "neutral") continue
    const char = text[at]!
    if (CLOSING.has(char)) {
      if (open.length === MOST_OPEN) break
      open.push(at)
    }
    const opening = OPENING.get(char)
    const match =
      opening === undefined ? -1 : open.findLastIndex((place) => text[place] === opening)
    if (match >= 0) {
      pairs.push([open[match]!, at])
      open.length = match
    }
  }
  return pairs.toSorted(([a], [b]) => a - b)
}
