import type { InlineMath } from "../MarkdownNode.ts"
import { getCharacterAfter, isAsciiAlphanumeric, isWhitespaceCharacter } from "./characters.ts"
import { endOfRun, parseCodeSpan } from "./codeSpans.ts"
import { MissingClosers } from "./MissingClosers.ts"

export interface InlineMathMatch {
  readonly nextIndex: number
  readonly node: InlineMath
}

/** A pair of dollars around prose, such as an amount of money: both stay text. */
export interface LiteralPair {
  readonly literalCloserIndex: number
}

/** Backticks behind the opener: only the end of the code span that they may open tells more. */
export interface CodeInMath {
  readonly openCodeIndex: number
}

/**
 * "unresolved": math opens here if its closer still comes. "prose": no closer yet, but what follows
 * reads as words already.
 */
export type DollarScan = InlineMathMatch | LiteralPair | "unresolved" | "prose" | "none"

/** Longer formulas are no inline math. It bounds what an opener without a closer can cost. */
const LONGEST_INLINE_MATH = 1000

/** Reads the inline math that the dollar at `startIndex` may open. It ends on the same line. */
export function scanDollarInlineMath(text: string, startIndex: number): DollarScan {
  return scanDollarMath(text, startIndex, true, new MissingClosers()) as DollarScan
}

/** The same; unless `isLast`, more text may come. */
export function scanDollarMath(
  text: string,
  startIndex: number,
  isLast: boolean,
  missing: MissingClosers
): DollarScan | CodeInMath {
  if (!isPotentialInlineMathDollarStart(text, startIndex)) return "none"
  const contentStart = startIndex + 1
  const { index, stop } = findMathCloser(text, contentStart, "$", isLast, missing)
  const value = text.slice(contentStart, index)
  if (stop === "closer" && !/\s$/.test(value) && !/\d/.test(text.charAt(index + 1))) {
    if (readsAsProse(value)) return { literalCloserIndex: index }
    return { nextIndex: index + 1, node: { type: "inlineMath", value } }
  }
  if (readsAsProse(value)) return "prose"
  if (stop === "code") return { openCodeIndex: index }
  return stop === "end" ? "unresolved" : "none"
}

export function parseDollarInlineMath(
  text: string,
  startIndex: number
): InlineMathMatch | "unresolved" | "none" {
  const scan = scanDollarInlineMath(text, startIndex)
  return scan === "prose" || (typeof scan === "object" && !("node" in scan)) ? "none" : scan
}

/** The math between "\(" at `startIndex` and "\)" on the same line; "unresolved" as for dollars. */
export function parseParenthesizedInlineMath(
  text: string,
  startIndex: number,
  isLast: boolean,
  missing: MissingClosers
): InlineMathMatch | CodeInMath | "unresolved" | "none" {
  const closer = "\\)"
  const contentStart = startIndex + closer.length
  const limit = contentStart + LONGEST_INLINE_MATH
  const isDecided = isLast || limit < text.length
  if (isDecided && !missing.isBetween(text, closer, contentStart, limit)) return "none"
  const { index, stop } = findMathCloser(text, contentStart, closer, isLast, missing)
  if (stop === "code") return { openCodeIndex: index }
  if (stop !== "closer") return stop === "end" ? "unresolved" : "none"
  const value = text.slice(contentStart, index).trim()
  if (value === "") return "none"
  return { nextIndex: index + closer.length, node: { type: "inlineMath", value } }
}

/**
 * Where the formula that begins at `startIndex` stops, and at what. Code binds first: what stands in a code
 * span closes nothing.
 */
function findMathCloser(
  text: string,
  startIndex: number,
  closer: string,
  isLast: boolean,
  missing: MissingClosers
): { index: number; stop: "closer" | "code" | "end" | "limit" } {
  const limit = startIndex + LONGEST_INLINE_MATH
  let index = startIndex
  while (index < limit) {
    if (index >= text.length) return { index: text.length, stop: "end" }
    const code = text.charCodeAt(index)
    if (code === 10) break
    if (text.startsWith(closer, index)) return { index, stop: "closer" }
    if (code === 96) {
      const span = parseCodeSpan(text, index, missing)
      if (!isLast && (!span || span.nextIndex === text.length)) return { index, stop: "code" }
      const end = span ? span.nextIndex : endOfRun(text, index, 96)
      if (text.slice(index, end).includes("\n")) break
      index = end
    } else index += code === 92 ? 2 : 1
  }
  return { index: Math.min(index, limit), stop: "limit" }
}

/** The dollar stands where a single-dollar opener may stand: not in a word, not beside another one. */
export function hasValidInlineMathDollarContext(text: string, startIndex: number): boolean {
  if (text.charAt(startIndex) !== "$" || text.charAt(startIndex + 1) === "$") return false
  const before = text.charCodeAt(startIndex - 1)
  if (isAsciiAlphanumeric(before)) return false
  return before !== 36 || isCharacterEscaped(text, startIndex - 1)
}

/** A dollar at the very end counts: what follows may still make it an opener. */
function isPotentialInlineMathDollarStart(text: string, startIndex: number): boolean {
  const after = getCharacterAfter(text, startIndex + 1)
  return (
    hasValidInlineMathDollarContext(text, startIndex) &&
    (after === undefined || !isWhitespaceCharacter(after))
  )
}

function isCharacterEscaped(text: string, index: number): boolean {
  let start = index
  while (text.charAt(start - 1) === "\\") start--
  return (index - start) % 2 === 1
}

const amountAndWord =
  /^\d[\d.,]*[kKmMB%]?[^\w\\{^]{1,3}(?:(?!mod\b)[a-zA-Z]{3,}|(?:as|at|by|if|in|is|it|of|on|or|to|we)\s)/
const twoWords = /^[^\\{^_=]*(?<![\w\\])[a-zA-Z]{2,}[ ,]+[a-zA-Z]{2}/

/**
 * Words in math lose their spaces, so nobody writes them there. The answer for a text also holds for
 * every longer one: a dollar that reads as money is shown at once and stays what it is.
 */
function readsAsProse(value: string): boolean {
  return amountAndWord.test(value) || twoWords.test(value)
}
