import type { InlineMath } from "../MarkdownNode.ts"
import { getCharacterAfter, isAsciiAlphanumeric, isWhitespaceCharacter } from "./characters.ts"
import { endOfRun } from "./codeSpans.ts"

export interface InlineMathMatch {
  readonly nextIndex: number
  readonly node: InlineMath
}

/** A pair of dollars around prose, such as an amount of money: both stay text. */
export interface LiteralPair {
  readonly literalCloserIndex: number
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
  if (!isPotentialInlineMathDollarStart(text, startIndex)) return "none"
  const contentStart = startIndex + 1
  const limit = Math.min(text.length, contentStart + LONGEST_INLINE_MATH)
  let openCodeRun = 0
  let index = contentStart
  for (; index < limit; index++) {
    const code = text.charCodeAt(index)
    if (code === 10) break
    if (code === 92) index++
    else if (code === 96) {
      const end = endOfRun(text, index, 96)
      // Code binds first: a dollar inside it closes nothing.
      if (openCodeRun === 0) openCodeRun = end - index
      else if (openCodeRun === end - index) openCodeRun = 0
      index = end - 1
    } else if (code === 36 && openCodeRun === 0) {
      const value = text.slice(contentStart, index)
      if (/\s$/.test(value) || /\d/.test(text.charAt(index + 1))) break
      if (readsAsProse(value)) return { literalCloserIndex: index }
      return { nextIndex: index + 1, node: { type: "inlineMath", value } }
    }
  }
  if (readsAsProse(text.slice(contentStart, index))) return "prose"
  const isUnresolved = index >= text.length && index < contentStart + LONGEST_INLINE_MATH
  return isUnresolved ? "unresolved" : "none"
}

export function parseDollarInlineMath(
  text: string,
  startIndex: number
): InlineMathMatch | "unresolved" | "none" {
  const scan = scanDollarInlineMath(text, startIndex)
  return scan === "prose" || (typeof scan === "object" && !("node" in scan)) ? "none" : scan
}

/**
 * The math between "\(" at `startIndex` and "\)" on the same line; "unresolved" as for dollars.
 * `closerIndex` is what `findParenthesisCloser` gives for the text after the opener.
 */
export function parseParenthesizedInlineMath(
  text: string,
  startIndex: number,
  closerIndex: number
): InlineMathMatch | "unresolved" | "none" {
  const contentStart = startIndex + 2
  const limit = contentStart + LONGEST_INLINE_MATH
  const value = text.slice(contentStart, Math.min(closerIndex, limit))
  if (closerIndex > limit || value.includes("\n")) return "none"
  if (closerIndex === text.length) return "unresolved"
  if (value.trim() === "") return "none"
  return { nextIndex: closerIndex + 2, node: { type: "inlineMath", value: value.trim() } }
}

/** The next "\)" whose backslash is not escaped, or the end of the text. */
export function findParenthesisCloser(text: string, startIndex: number): number {
  let index = text.indexOf("\\)", startIndex)
  while (index >= 0 && isCharacterEscaped(text, index)) index = text.indexOf("\\)", index + 1)
  return index < 0 ? text.length : index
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
