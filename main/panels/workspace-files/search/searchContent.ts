import type { Readable } from "node:stream"
import type { ContentMatch, ContentSearch } from "#shared/desktop/modules/index.ts"
import { readMatch } from "./readMatch.ts"
import { ripgrep } from "./ripgrep.ts"

/** What a person looks through. */
const MAX_MATCHES = 1000
/** Larger files are not opened here either. */
const MAX_FILE_SIZE = "5M"
/** Of the program's output: a line of a bundle can be the whole file. */
const MAX_LINE_CHARS = 256 * 1024
const TELL_INTERVAL_MS = 200

/** Searches the files of a folder for a text as it is typed, in any case, and tells what it has so far. */
export async function searchContent(
  folder: string,
  text: string,
  signal: AbortSignal,
  tell: (found: ContentSearch) => void
): Promise<void> {
  // No line holds it.
  if (/[\0\r\n]/.test(text)) {
    tell({ matches: [], truncated: false, isDone: true })
    return
  }
  const args = ["--json", "--fixed-strings", "--ignore-case", `--max-filesize=${MAX_FILE_SIZE}`]
  await ripgrep(folder, [...args, `--regexp=${text}`, "."], signal, async (output) => {
    const matches: ContentMatch[] = []
    let truncated = false
    let toldAt = 0
    for await (const line of readLines(output)) {
      const match = line && readMatch(line)
      if (match) matches.push({ ...match, path: match.path.replace(/^\.\//, "") })
      truncated ||= line === null || matches.length === MAX_MATCHES
      if (matches.length === MAX_MATCHES) break
      if (match && performance.now() - toldAt >= TELL_INTERVAL_MS) {
        toldAt = performance.now()
        tell({ matches: [...matches], truncated, isDone: false })
      }
    }
    tell({ matches, truncated, isDone: true })
  })
}

/** Null for a line that is too long to be read. */
async function* readLines(output: Readable): AsyncGenerator<string | null, void> {
  let begun = ""
  let isTooLong = false
  for await (const text of output.setEncoding("utf8") as AsyncIterable<string>) {
    const lines = text.split("\n")
    const rest = lines.pop() ?? ""
    for (const line of lines) {
      yield isTooLong ? null : begun + line
      begun = ""
      isTooLong = false
    }
    isTooLong ||= begun.length + rest.length > MAX_LINE_CHARS
    begun = isTooLong ? "" : begun + rest
  }
}
