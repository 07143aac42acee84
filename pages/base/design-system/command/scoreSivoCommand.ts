import { defaultFilter } from "cmdk"

/** One jump into a word scores more. After several, the letters only happen to stand there. */
const LEAST_SCORE = 0.09

/** Titles can be texts of any length, and nobody reads more of them in a row. */
const LENGTH_READ = 200

/** How well a text answers a search, from 0 (not at all) to 1. Keywords count as parts of the text. */
export function scoreSivoCommand(
  value: string,
  search: string,
  keywords: readonly string[] = []
): number {
  const text = value.slice(0, LENGTH_READ)
  if (!hasLetters([text, ...keywords].join(" "), search)) return 0
  const score = defaultFilter(text, search, [...keywords])
  return score < LEAST_SCORE ? 0 : score
}

/** Quick: of thousands of titles few have all letters. */
function hasLetters(text: string, search: string): boolean {
  const given = text.toLowerCase()
  return search
    .toLowerCase()
    .split(/[\s-]+/)
    .every((word) => Array.from(word).every((letter) => given.includes(letter)))
}
