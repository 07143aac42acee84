import { parseRoomText } from "./roomText.ts"

const MAX_NAME_LENGTH = 40
/** A name is in the first words. Whole documents are pasted, too, and the patterns below may go back. */
const MOST_READ = 1000
/** Stands where a mention stood, so that the words around it can be read. */
const PERSON = "\u{fffc}"
/** "with A, B and C" leaves nothing behind. */
const JOINED_PEOPLE =
  /(?:\s*\b(?:with|for|and)\b|\s*[,&+])*\s*\u{fffc}(?:(?:\s*,\s*|\s+and\s+|\s*[&+]\s*|\s+)\u{fffc})*/giu
/** Not within a number, a time or an address. */
const CLAUSE_END = /[.!?;:](?=\s|$)|[。！？；：\n]|,\s|\s[–—-]\s/g
const ABBREVIATION =
  /(?:^|[\s(])(?:\p{L}|e\.g|i\.e|etc|vs|no|approx|dr|mr|mrs|ms|st|jan|feb|mar|apr|jun|jul|aug|sept?|oct|nov|dec)$/iu

/** A name for a project, from the sentence that says what it is for. Null without words. */
export function projectNameOf(text: string): string | null {
  const sentence = parseRoomText(text)
    .map((part) => (part.kind === "text" ? part.text : PERSON))
    .join("")
    .slice(0, MOST_READ)
    .replaceAll(/[^\S\n]+/g, " ")
    .replaceAll(JOINED_PEOPLE, " ")
    .replaceAll(/ {2,}/g, " ")
  const clause = openingClauseOf(sentence)
  return clause === "" ? null : cutAtWord(clause, MAX_NAME_LENGTH)
}

export function openingClauseOf(sentence: string): string {
  let start = 0
  for (const end of sentence.matchAll(CLAUSE_END)) {
    const clause = sentence.slice(start, end.index)
    if (end[0] === "." && ABBREVIATION.test(clause)) continue
    if (hasWords(clause)) return clause.trim()
    start = end.index + end[0].length
  }
  const rest = sentence.slice(start)
  return hasWords(rest) ? rest.trim() : ""
}

const hasWords = (text: string): boolean => /[\p{L}\p{N}]/u.test(text)

function cutAtWord(text: string, limit: number): string {
  if (text.length <= limit) return text
  const end = text.lastIndexOf(" ", limit)
  return text.slice(0, end > 0 ? end : limit).trim()
}
