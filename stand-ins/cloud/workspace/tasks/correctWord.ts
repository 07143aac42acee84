/*
 * Replaces a word in the files of a folder in two commands: a search that lists the files with the
 * word, and a correction of just those.
 */
import type { FolderTask } from "./FolderTask.ts"
import { tellOfTrouble } from "./refusals.ts"
import { quote, readLines, runIn } from "./shell.ts"

const wanted =
  /\breplace\s+["“](?<wrong>[^"”]+)["”]\s+(?:by|with)\s+["“](?<right>[^"”]+)["”].*\b(?:notes|files|folder)\b/i

/** The same mistake in many notes. */
export const correctWord: FolderTask = {
  asksFor: wanted,
  title: "A word in the notes",
  *work(place) {
    const { wrong = "", right = "" } = wanted.exec(place.question)?.groups ?? {}
    // `grep` exits with 1 when nothing matches. Without `|| true`, that would come back as a
    // failure instead of an empty list.
    const found = yield runIn(place, {
      say: `I look for “${wrong}” in ${place.folderName}.`,
      working: "Searching the notes",
      done: "Searched the notes",
      command: `grep -rlF -- ${quote(wrong)} . || true`
    })
    if (found.isError) return tellOfTrouble(found)
    const files = readLines(found)
    if (files.length === 0) return `“${wrong}” is nowhere in ${place.folderName}.`
    // In a replacement, `sed` reads a bare `&` as the text it found, so "R&D" is written as
    // "R\&D".
    const script = `s/${toPattern(wrong)}/${right.replaceAll(/[\\/&]/g, "\\$&")}/g`
    const corrected = yield runIn(place, {
      working: "Correcting the word",
      done: "Corrected the word",
      command: `sed -i ${quote(script)} ${files.map(quote).join(" ")}`
    })
    if (corrected.isError) return tellOfTrouble(corrected)
    return `“${wrong}” is “${right}” now, in ${files.length} ${files.length === 1 ? "file" : "files"}.`
  }
}

/**
 * The search took the word literally, so its special characters are escaped here: "a.b" must not
 * match "axb".
 */
const toPattern = (text: string): string => text.replaceAll(/[\\/.*[\]^$]/g, "\\$&")
