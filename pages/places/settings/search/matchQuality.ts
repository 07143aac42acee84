import type { SearchText } from "./searchText.ts"

const WORD_PREFIX = 1
const SUBSTRING = 0.7
const TYPO = 0.5
const SUBSEQUENCE = 0.3

/** How well a word of the query stands in a text, from 0 to 1. */
export function matchQuality(token: string, { text, words }: SearchText, fuzzy: boolean): number {
  const at = text.indexOf(token)
  if (at === 0) return WORD_PREFIX
  if (at > 0) return words.some((word) => word.startsWith(token)) ? WORD_PREFIX : SUBSTRING
  if (!fuzzy || token.length < 3) return 0
  const typos = allowedTypos(token)
  if (typos > 0 && words.some((word) => isTypoOf(token, word, typos))) return TYPO
  return isSubsequence(token, text.replaceAll(/\s/g, "")) ? SUBSEQUENCE : 0
}

function allowedTypos({ length }: string): number {
  if (length >= 8) return 2
  return length >= 4 ? 1 : 0
}

/** The word may go on behind what has been typed so far. */
function isTypoOf(token: string, word: string, typos: number): boolean {
  return (
    editDistance(token, word.slice(0, token.length), typos) <= typos ||
    editDistance(token, word, typos) <= typos
  )
}

/** The rows of `editDistance`. It runs thousands of times for each letter of a query. */
let beforeLast: number[] = []
let last: number[] = []
let current: number[] = []

/**
 * Letters to add, drop, change or swap with their neighbour until `a` is `b`; `max` + 1 as soon as it
 * is more than `max`.
 */
export function editDistance(a: string, b: string, max: number): number {
  if (Math.abs(a.length - b.length) > max) return max + 1
  for (let column = 0; column <= b.length; column++) last[column] = column
  for (let row = 1; row <= a.length; row++) {
    current[0] = row
    let least = row
    for (let column = 1; column <= b.length; column++) {
      const isSame = a[row - 1] === b[column - 1]
      let cost = Math.min(
        last[column - 1]! + (isSame ? 0 : 1),
        last[column]! + 1,
        current[column - 1]! + 1
      )
      const isSwap =
        row > 1 && column > 1 && a[row - 1] === b[column - 2] && a[row - 2] === b[column - 1]
      if (isSwap) cost = Math.min(cost, beforeLast[column - 2]! + 1)
      current[column] = cost
      least = Math.min(least, cost)
    }
    if (row > 1 && least > max) return max + 1
    ;[beforeLast, last, current] = [last, current, beforeLast]
  }
  return last[b.length]!
}

/** Whether the letters stand in the text in their order, with few gaps between them. */
export function isSubsequence(token: string, text: string): boolean {
  const allowedGaps = Math.ceil(token.length / 3)
  let gaps = 0
  let previous = -1
  for (const letter of token) {
    const at = text.indexOf(letter, previous + 1)
    if (at === -1) return false
    if (previous !== -1 && at !== previous + 1 && ++gaps > allowedGaps) return false
    previous = at
  }
  return true
}
