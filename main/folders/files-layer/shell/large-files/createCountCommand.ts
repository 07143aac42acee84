/*
 * Counts the lines, words, characters and bytes of files that are too large to be loaded, by
 * streaming them. The arguments are parsed and the operands checked for large files first; without
 * one the emulator's own `wc` gets the call. As soon as one is large, the operands all go through
 * `count`, small ones too. Each result becomes a row and is added to the total, and the rows are
 * laid out only at the end, as their width depends on that total.
 */
import { type Command, defineCommand } from "just-bash"
import { createNamedCommand } from "../commands/createNamedCommand.ts"
import { readOptions } from "../commands/readOptions.ts"
import { runCommand } from "../runningCommand.ts"
import { findLargeFiles, forEachFile, readPieces, type ReadPart } from "./LargeFiles.ts"

/** In the order in which they are printed. */
const OPTIONS = {
  lines: { type: "boolean", short: "l" },
  words: { type: "boolean", short: "w" },
  chars: { type: "boolean", short: "m" },
  bytes: { type: "boolean", short: "c" }
} as const
type Unit = keyof typeof OPTIONS
type Counts = Record<Unit, number>

const UNITS = Object.keys(OPTIONS) as readonly Unit[]
const USUAL_UNITS: readonly Unit[] = ["lines", "words", "bytes"]
const NEWLINE = 10

/** `wc`, also for files that are too large to be read as a whole. */
export function createCountCommand(readPart: ReadPart): Command {
  const original = createNamedCommand("wc")
  return defineCommand("wc", async (args, context) => {
    const { values, operands, problem } = readOptions(args, OPTIONS)
    const large = problem === null ? await findLargeFiles(operands, context) : []
    if (large.length === 0) return original.execute(args, context)

    // The order comes from UNITS and not from the arguments, so `-cl` and `-lc` print the same
    // columns.
    const units = values.size > 0 ? UNITS.filter((unit) => values.has(unit)) : USUAL_UNITS
    const rows: { readonly name: string; readonly counts: Counts }[] = []
    const total: Counts = { lines: 0, words: 0, chars: 0, bytes: 0 }
    const stderr = await runCommand("wc", context, () =>
      forEachFile("wc", operands, context, async (file) => {
        const counts = await count(readPieces(file, readPart), units)
        rows.push({ name: file.operand, counts })
        for (const unit of UNITS) total[unit] += counts[unit]
      })
    )
    if (operands.length > 1) rows.push({ name: "total", counts: total })
    // No count is larger than the total of its unit, so the widest total fits each row: 950 and 70
    // lines make 1020, hence a width of 4.
    const width = Math.max(...units.map((unit) => String(total[unit]).length))
    const stdout = rows
      .map(({ name, counts }) => {
        const numbers = units.map((unit) => String(counts[unit]).padStart(width))
        return `${numbers.join(" ")} ${name}\n`
      })
      .join("")
    return { stdout, stderr, exitCode: stderr === "" ? 0 : 1 }
  })
}

async function count(pieces: AsyncIterable<Uint8Array>, units: readonly Unit[]): Promise<Counts> {
  const counts: Counts = { lines: 0, words: 0, chars: 0, bytes: 0 }
  // Lines and bytes need no look at single bytes. Without the loop below, words and chars stay 0,
  // which doesn't show, as neither is printed then.
  const isOnlyLines = !units.includes("words") && !units.includes("chars")
  // Kept from piece to piece: a word that is cut into "ab" and "cd" would otherwise count twice.
  let isInWord = false
  for await (const piece of pieces) {
    counts.bytes += piece.length
    // Many times faster than to look at each byte.
    for (let at = piece.indexOf(NEWLINE); at !== -1; at = piece.indexOf(NEWLINE, at + 1)) {
      counts.lines++
    }
    for (const byte of isOnlyLines ? [] : piece) {
      const isBlank = byte === 32 || (byte >= 9 && byte <= 13)
      if (!isBlank && !isInWord) counts.words++
      isInWord = !isBlank
      // All but the first byte of a letter begin with the bits 10.
      if ((byte & 0b1100_0000) !== 0b1000_0000) counts.chars++
    }
  }
  return counts
}
