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
  const all = keywords.length > 0 ? [text, ...keywords].join(" ") : text
  // Somebody may have pasted a whole letter. Letters typed twice are forgiven.
  if (search.length > 2 * all.length || !hasLetters(all, search)) return 0
  const score = scoreWords(all, search) ?? defaultFilter(text, search, [...keywords])
  return score < LEAST_SCORE ? 0 : score
}

/** What the filter gives to whole words and their beginnings, in a tenth of the time. */
function scoreWords(text: string, search: string): number | undefined {
  const given = text.toLowerCase()
  const wanted = search.toLowerCase()
  const place = given.indexOf(wanted)
  const isWord = place === 0 || (place > 0 && given[place - 1] === " ")
  if (!isWord || given.length !== text.length || given.lastIndexOf(wanted) !== place) {
    return undefined
  }
  let score = place === 0 ? 1 : 0.9
  if (place + wanted.length < given.length) score *= 0.99
  for (let index = 0; index < search.length; index++) {
    if (text[place + index] !== search[index]) score *= 0.9999
  }
  return score
}

/** Quick: of thousands of titles few have all letters. */
function hasLetters(text: string, search: string): boolean {
  if (search !== lastSearch.text) {
    const letters = search.toLowerCase().replaceAll(/[\s-]/g, "")
    lastSearch = { text: search, letters: [...new Set(letters)] }
  }
  const given = text.toLowerCase()
  return lastSearch.letters.every((letter) => given.includes(letter))
}

/** The same search is put to thousands of titles. */
let lastSearch: { readonly text: string; readonly letters: readonly string[] } = {
  text: "",
  letters: []
}
