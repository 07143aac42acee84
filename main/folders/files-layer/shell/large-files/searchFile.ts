/*
 * Puts together what `grep` prints for one file while reading it in pieces that end between lines.
 * Answers that need no lines, such as `-q`, `-l` or `-c`, go through `count`, which stops reading
 * once it knows enough. The others go through `print`, which carries its line number and
 * surrounding lines over from piece to piece, since a match and its context can lie on both sides
 * of a cut.
 */
import type { RawBytes } from "../RawBytes.ts"
import type { PieceSearch } from "./createPieceSearch.ts"
import type { NamedFile, ReadPart } from "./LargeFiles.ts"
import type { GrepCall } from "./readGrepOptions.ts"
import { readLinePieces } from "./readLinePieces.ts"

interface Search {
  readonly call: GrepCall
  readonly file: NamedFile
  readonly pieces: PieceSearch
  readonly readPart: ReadPart
  readonly rawBytes: RawBytes
  /** With the file's name before each line. */
  readonly isNamed: boolean
}

interface SearchResult {
  readonly stdout: string
  readonly hasFound: boolean
}

/** What `grep` prints of a file, though it never has all of it. */
export async function searchFile(search: Search): Promise<SearchResult> {
  const { prints, before, after } = search.call
  const name = `${search.file.operand}\n`
  // The order here decides, not that of the arguments: `-q` goes before `-l`, and `-l` before
  // `-L`.
  for (const print of ["nothing", "names", "otherNames"] as const) {
    if (!prints.has(print)) continue
    const hasFound = (await count(search, 1)) > 0
    // Can't be true for "nothing", so `-q` prints no name either way.
    const isPrinted = print === (hasFound ? "names" : "otherNames")
    return { stdout: isPrinted ? name : "", hasFound }
  }
  if (prints.has("count")) {
    const found = await count(search, search.call.maxCount)
    const prefix = search.isNamed ? `${search.file.operand}:` : ""
    return { stdout: `${prefix}${found}\n`, hasFound: found > 0 }
  }
  return print(search, before + after > 0 && !prints.has("matches"))
}

async function count({ file, pieces, readPart, rawBytes }: Search, most: number): Promise<number> {
  let found = 0
  for await (const piece of readLinePieces(file, readPart)) {
    found += await pieces.count(rawBytes.readText(piece))
    // A piece is counted as a whole and can go past the mark: 3 and then 4 with `-m 5` make 7, and
    // 5 is the answer.
    if (found >= most) return most
  }
  return found
}

async function print(
  { call, file, pieces, readPart, rawBytes, isNamed }: Search,
  hasContext: boolean
): Promise<SearchResult> {
  const { prints, maxCount, before, after } = call
  const output: string[] = []
  let [found, lineCount, printedUpTo, afterLeft] = [0, 0, 0, 0]
  /** Lines that may stand before the next one that is found. */
  let waiting: string[] = []

  const printLine = (number: number, text: string, mark: ":" | "-") => {
    if (hasContext && output.length > 0 && number > printedUpTo + 1) output.push("--\n")
    const name = isNamed ? file.operand + mark : ""
    output.push(name, prints.has("numbers") ? `${number}${mark}` : "", text, "\n")
    printedUpTo = number
  }
  const printFound = (number: number, texts: Iterable<string>) => {
    for (const [offset, earlier] of waiting.entries()) {
      printLine(number - waiting.length + offset, earlier, "-")
    }
    waiting = []
    for (const text of texts) printLine(number, text, ":")
  }

  for await (const piece of readLinePieces(file, readPart)) {
    // After the last match that `-m` allows, reading goes on until the lines after it are printed.
    if (found >= maxCount && afterLeft === 0) break
    const text = rawBytes.readText(piece)
    const matches = await pieces.find(text)
    // Without taking off the final line break, the split would give one empty line more, and each
    // later piece would be numbered too high.
    const lines = text.replace(/\n$/, "").split("\n")
    // Without lines around them, those that are found are enough.
    for (const index of hasContext ? lines.keys() : [...matches.keys()].map((one) => one - 1)) {
      const number = lineCount + index + 1
      const line = lines[index] ?? ""
      // Past the limit of `-m` a match is treated like any other line and can still appear as
      // context.
      const match = found < maxCount ? matches.get(index + 1) : undefined
      if (match !== undefined) {
        found++
        printFound(number, hasContext ? [line] : match)
        // Each match starts the count anew, so context that overlaps runs on as one group.
        afterLeft = after
      } else if (hasContext && afterLeft > 0) {
        afterLeft--
        printLine(number, line, "-")
      } else if (hasContext) {
        waiting.push(line)
        // Keeps the nearest `before` lines; with 0 each one is dropped again at once. Lines
        // already printed after a match don't get here, so none is printed twice.
        if (waiting.length > before) waiting.shift()
      }
    }
    lineCount += lines.length
  }
  return { stdout: output.join(""), hasFound: found > 0 }
}
