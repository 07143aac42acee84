import { toOneLine } from "#shared/helpers/values/toOneLine.ts"
import { isDocumentsPath } from "#shared/records/bots/documentPaths.ts"
import type { UserNote } from "#shared/records/bots/userMessages.ts"
import { toFileNameParts } from "../../documents/index.ts"
import type { ChipSource, MessageWords } from "./ChipSource.ts"

/** Stands for a chip in the text of a message. No token holds a bracket, so none can hide in another. */
const TOKEN = /\[(?:quote (?<number>[1-9]\d{0,3})|document (?<path>"(?:[^"\\[\]\n]|\\.)*"))\]/g

const documentToken = (path: string): string => {
  const quoted = JSON.stringify(path).replaceAll("[", "\\u005b").replaceAll("]", "\\u005d")
  return `[document ${quoted}]`
}

/** Null for what isn't the path of a document: somebody may have typed such a thing elsewhere. */
function pathOfToken(quoted: string): string | null {
  try {
    const path: unknown = JSON.parse(quoted)
    if (typeof path !== "string" || !isDocumentsPath(path)) return null
    return toFileNameParts(path).extension === "" ? null : path
  } catch {
    return null
  }
}

/** What goes to the bot: the text with a token for each chip, and the passages that it names by number. */
export function chipTextOf(words: MessageWords): {
  readonly text: string
  readonly notes: readonly UserNote[]
} {
  const notes: UserNote[] = []
  const joined = joinTyped(words)
  const text = joined.map((word, place) => {
    if (typeof word === "string") return escapeQuoteTokens(word, place < joined.length - 1)
    if (word.kind === "document") return documentToken(word.path)
    notes.push({ ...word.note, note: "" })
    return `[quote ${notes.length}]`
  })
  return { text: text.join(""), notes }
}

/** A file is its name in quotes, like anything else that was typed. */
function joinTyped(
  words: MessageWords
): readonly (string | Exclude<ChipSource, { kind: "file" }>)[] {
  const joined: (string | Exclude<ChipSource, { kind: "file" }>)[] = []
  for (const word of words) {
    const typed = typeof word === "string" ? word : word.kind === "file" ? `"${word.name}"` : null
    const last = joined.at(-1)
    if (typed !== null && typeof last === "string") joined[joined.length - 1] = last + typed
    else if (typed !== null) joined.push(typed)
    else joined.push(word as Exclude<ChipSource, { kind: "file" }>)
  }
  return joined
}

/**
 * Typed text that looks like a token has an odd number of backslashes before it, a token an even one: so
 * both come back as what they were.
 */
function escapeQuoteTokens(text: string, isBeforeToken: boolean): string {
  const escaped = text.replaceAll(TOKEN, (token, ...found) => {
    const at = found.find((part) => typeof part === "number")!
    return "\\".repeat(backslashesBefore(text, at) + 1) + token
  })
  return isBeforeToken ? escaped + "\\".repeat(backslashesBefore(text, text.length)) : escaped
}

function backslashesBefore(text: string, end: number): number {
  let start = end
  while (text[start - 1] === "\\") start--
  return end - start
}

/** Reads a text that was sent. Notes that it doesn't name stand beside it. */
export function chipWordsOf(
  text: string,
  notes: readonly UserNote[]
): { readonly words: MessageWords; readonly otherNotes: readonly UserNote[] } {
  const words: (string | ChipSource)[] = []
  const named = new Set<number>()
  let typed = ""
  let end = 0
  for (const match of text.matchAll(TOKEN)) {
    const before = text.slice(end, match.index)
    end = match.index + match[0].length
    const backslashes = backslashesBefore(before, before.length)
    const isTyped = backslashes % 2 === 1
    const found = isTyped ? null : chipOfToken(match, notes)
    if (!isTyped && !found) {
      typed += before + match[0]
      continue
    }
    typed += before.slice(0, before.length - Math.ceil(backslashes / 2))
    if (!found) {
      typed += match[0]
      continue
    }
    if (found.index !== null) named.add(found.index)
    if (typed !== "") words.push(typed)
    words.push(found.chip)
    typed = ""
  }
  typed += text.slice(end)
  if (typed !== "") words.push(typed)
  return { words, otherNotes: notes.filter((_, index) => !named.has(index)) }
}

/** A message as people read it, for elsewhere. */
export const wordsText = (words: MessageWords): string =>
  words
    .map((word) => {
      if (typeof word === "string") return word
      if (word.kind === "quote") return `“${toOneLine(word.note.passage)}”`
      return word.kind === "document" ? word.path : word.name
    })
    .join("")

/** The chip of a token, and which of the notes it names. */
function chipOfToken(
  { groups = {} }: RegExpExecArray,
  notes: readonly UserNote[]
): { readonly chip: ChipSource; readonly index: number | null } | null {
  if (groups["number"] === undefined) {
    const path = pathOfToken(groups["path"]!)
    return path === null ? null : { chip: { kind: "document", path }, index: null }
  }
  const index = Number(groups["number"]) - 1
  const note = notes[index]
  return note ? { chip: { kind: "quote", note }, index } : null
}
