/*
 * Works out for each UTF-16 unit of a line how deep its direction is nested. One array of classes
 * is rewritten in place, and the order of the steps matters: resolveNumbers reduces the classes to
 * L, R, two kinds of number and neutral, resolveBrackets then settles the pairs among the neutral
 * ones, and resolveNeutrals gives the rest a direction, first inside each stretch, then over the
 * whole line. No neutral is left when the classes become levels.
 */
import { type BidiClass, bidiClassOf } from "./bidiClassOf.ts"
import { findBrackets } from "./findBrackets.ts"
import type { Direction, DirectedStretch } from "./runDirections.ts"

const FROM_THE_RIGHT = /[\u0590-\u08ff\ufb1d-\ufdff\ufe70-\ufefc]/

/**
 * For each character of a line how deep its direction is nested: odd ones run from right to left. These are the
 * rules of the Unicode Bidirectional Algorithm for text without marks of its own for directions. Stretches with a
 * direction of their own decide for their signs and numbers, as if they stood alone.
 */
export function bidiLevels(
  text: string,
  isRightToLeft: boolean,
  stretches: readonly DirectedStretch[] = []
): Uint8Array {
  if (!isRightToLeft && !FROM_THE_RIGHT.test(text)) return new Uint8Array(text.length)
  const base = isRightToLeft ? "R" : "L"
  const classes = Array.from({ length: text.length }, (_, at) => bidiClassOf(text, at))
  const own = new Map(stretches.map(({ start, direction }) => [start, direction]))
  resolveNumbers(classes, base, own)
  resolveBrackets(text, classes, base, stretches)
  // Must come before the pass over the whole line: at the edges of a stretch its own direction
  // counts, so the blank of an L stretch "XML " stays L even if letters from the right follow.
  for (const { start, end, direction } of stretches) resolveNeutrals(classes, direction, start, end)
  resolveNeutrals(classes, base, 0, text.length)
  return Uint8Array.from(classes, (kind) => {
    if (isRightToLeft) return kind === "R" ? 1 : 2
    return kind === "L" ? 0 : kind === "R" ? 1 : 2
  })
}

function resolveNumbers(
  classes: BidiClass[],
  base: Direction,
  starts: ReadonlyMap<number, Direction>
): void {
  let before: BidiClass = base
  let letter: BidiClass = base
  for (const [at, own] of classes.entries()) {
    // Where a stretch starts, its direction replaces the last letter seen, so its first numbers
    // don't depend on the text before it.
    letter = starts.get(at) ?? letter
    let kind: BidiClass = own === "accent" ? before : own
    if (kind === "L" || kind === "R" || kind === "arabic") letter = kind
    if (kind === "number" && letter === "arabic") kind = "arabicNumber"
    before = classes[at] = kind
  }
  // The comma in "1,234" becomes a number, but in "1,,2" neither does, as each needs equal numbers
  // on both sides. A sign joins only plain numbers, not Arabic ones.
  for (const [at, kind] of classes.entries()) {
    const [left, right] = [classes[at - 1], classes[at + 1]]
    const joins = kind === "comma" || (kind === "sign" && left === "number")
    if (joins && left === right && (left === "number" || left === "arabicNumber")) {
      classes[at] = left
    }
  }
  // Needs the joined separators from above, and has to run before the loop below makes the
  // remaining units neutral.
  joinUnits(classes)
  letter = base
  for (const [at, kind] of classes.entries()) {
    letter = starts.get(at) ?? letter
    if (kind === "L" || kind === "R" || kind === "arabic") letter = kind
    if (kind === "arabic") classes[at] = "R"
    else if (kind === "number" && letter === "L") classes[at] = "L"
    else if (kind === "comma" || kind === "sign" || kind === "unit") classes[at] = "neutral"
  }
}

/** "%" and currencies belong to the number beside them. */
function joinUnits(classes: BidiClass[]): void {
  for (let start = 0, end = 0; start < classes.length; start = end + 1) {
    end = start
    while (classes[end] === "unit") end++
    if (end > start && (classes[start - 1] === "number" || classes[end] === "number")) {
      classes.fill("number", start, end)
    }
  }
}

/** A pair has the direction of what it holds. */
function resolveBrackets(
  text: string,
  classes: BidiClass[],
  lineBase: Direction,
  stretches: readonly DirectedStretch[]
): void {
  // Moves only forward, which works because the pairs come sorted by their opening bracket and the
  // stretches by their start.
  let next = 0
  for (const [open, close] of findBrackets(text, classes)) {
    while (next < stretches.length && stretches[next]!.end <= open) next++
    const stretch = stretches[next]
    const base = stretch && stretch.start <= open ? stretch.direction : lineBase
    const inside = new Set(classes.slice(open + 1, close).map(directionOf))
    const other = base === "L" ? "R" : "L"
    if (!inside.has(base) && !inside.has(other)) continue
    // A pair that holds only the other direction takes it if the text before does as well; in a
    // line from the left, "a (ב)" keeps its brackets L.
    const isOther = !inside.has(base) && directionBefore(classes, open) === other
    classes[open] = classes[close] = isOther ? other : base
  }
}

function directionBefore(classes: readonly BidiClass[], at: number): Direction | undefined {
  let direction: Direction | undefined
  for (let i = at - 1; i >= 0 && !direction; i--) direction = directionOf(classes[i]!)
  return direction
}

function resolveNeutrals(classes: BidiClass[], base: Direction, from: number, to: number): void {
  for (let start = from, end = from; start < to; start = end + 1) {
    end = start
    while (end < to && classes[end] === "neutral") end++
    if (end === start) continue
    const left = start > from ? directionOf(classes[start - 1]!) : base
    const right = end < to ? directionOf(classes[end]!) : base
    classes.fill(left === right && left ? left : base, start, end)
  }
}

/** Numbers count as text from right to left. */
function directionOf(kind: BidiClass): Direction | undefined {
  if (kind === "L") return "L"
  return kind === "R" || kind === "number" || kind === "arabicNumber" ? "R" : undefined
}
