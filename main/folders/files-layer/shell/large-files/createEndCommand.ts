/*
 * Answers `head` and `tail` for large files by reading only the part that matters. For these it
 * works out an excerpt per file, then runs the original command with its arguments unchanged,
 * while `withExcerpts` holds the excerpts ready by path. So an excerpt has to give the same answer
 * as the whole file would. `head` with a negative count takes another way: the input is measured
 * first, and the count is turned into a positive one.
 */
import { type Command, type CommandContext, defineCommand, latin1FromBytes } from "just-bash"
import { FOLDER_SHELL_LIMITS } from "../../limits/folderShellLimits.ts"
import { createNamedCommand } from "../commands/createNamedCommand.ts"
import { readOptions } from "../commands/readOptions.ts"
import { withExcerpts } from "./excerpts.ts"
import { findLargeFiles, type NamedFile, type ReadPart, readPieces } from "./LargeFiles.ts"

const OPTIONS = {
  lines: { type: "string", short: "n" },
  bytes: { type: "string", short: "c" },
  quiet: { type: "boolean", short: "q" },
  silent: { type: "boolean" },
  verbose: { type: "boolean", short: "v" }
} as const

const NEWLINE = 10
const PIECE_BYTES = 1024 * 1024
const MAX_BYTES = FOLDER_SHELL_LIMITS.maxFileReadBytes

/** The emulator's `head` or `tail`. Of a large file it gets as much as it needs for its answer. */
export function createEndCommand(name: "head" | "tail", readPart: ReadPart): Command {
  const original = createNamedCommand(name)
  return defineCommand(name, async (args, context) => {
    const { values, operands, problem } = readOptions(args.flatMap(spellOut), OPTIONS)
    const unit = values.has("bytes") ? "bytes" : "lines"
    // Up to 15 digits can be held exactly as a number. Longer ones, or a value such as `5k`, leave
    // `digits` undefined, and the original gets the call as it came.
    const [, sign = "", digits] = /^([+-]?)(\d{1,15})$/.exec(String(values.get(unit) ?? "10")) ?? []
    if (name === "head" && sign === "-" && problem === null && operands.length < 2) {
      const total = await measure(unit, operands[0], context, readPart)
      if (total === null) return original.execute([...operands], context)
      // Of 10 lines `head -n -3` becomes `head -n 7`. Of 2 lines it becomes `-n 0`, as a count
      // below zero would again mean something else.
      const count = String(Math.max(total - Number(digits), 0))
      return original.execute([unit === "lines" ? "-n" : "-c", count, ...operands], context)
    }
    const large = problem === null ? await findLargeFiles(operands, context) : []
    if (large.length === 0 || digits === undefined) return original.execute(args, context)

    const excerpts = new Map<string, Uint8Array>()
    for (const file of large) {
      const wanted: Wanted = { file, unit, count: Number(digits), readPart }
      // The sign is part of the key, as `tail -n 5` and `tail -n +5` need opposite parts of the
      // file.
      const excerpt = await readExcerptOf(name + sign, wanted)
      // Without one the command says that the file is too large.
      if (excerpt !== null) excerpts.set(file.path, excerpt)
    }
    return withExcerpts(excerpts, () => original.execute(args, context))
  })
}

/** Of all that the command would read. Null for what can't be read. */
async function measure(
  unit: "lines" | "bytes",
  operand: string | undefined,
  { fs, cwd, stdin }: CommandContext,
  readPart: ReadPart
): Promise<number | null> {
  // One byte for each character, so that the count of bytes is right for input that isn't UTF-8
  // too.
  const input = Buffer.from(latin1FromBytes(stdin), "latin1")
  let pieces: AsyncIterable<Uint8Array> | readonly Uint8Array[] = [input]
  if (operand !== undefined && operand !== "-") {
    const path = fs.resolvePath(cwd, operand)
    const stat = await fs.stat(path).catch(() => null)
    if (stat?.isFile !== true) return null
    pieces = readPieces({ operand, path, size: stat.size }, readPart)
  }
  // `last` starts as a line break so that empty input has 0 lines and not 1. With "a\nb" it ends
  // as "b", and the one line break found gives 2 lines.
  let [lines, bytes, last] = [0, 0, NEWLINE]
  for await (const piece of pieces) {
    for (let at = piece.indexOf(NEWLINE); at !== -1; at = piece.indexOf(NEWLINE, at + 1)) lines++
    bytes += piece.length
    last = piece.at(-1) ?? last
  }
  if (unit === "bytes") return bytes
  return last === NEWLINE ? lines : lines + 1
}

/** "-5" is short for `-n 5`. */
function spellOut(argument: string, index: number, args: readonly string[]): readonly string[] {
  // After `-n` or `-c` a "-5" is the value of that option, as in `head -n -5`, and has to stay as
  // it is.
  const isValue = /^-(?:[nc]|-lines|-bytes)$/.test(args[index - 1] ?? "")
  const [, digits] = /^-(\d+)$/.exec(argument) ?? []
  return isValue || digits === undefined ? [argument] : ["-n", digits]
}

interface Wanted {
  readonly file: NamedFile
  readonly unit: "lines" | "bytes"
  readonly count: number
  readonly readPart: ReadPart
}

async function readExcerptOf(end: string, wanted: Wanted): Promise<Uint8Array | null> {
  const { file, unit, count, readPart } = wanted
  const { path, size } = file
  switch (end) {
    case "head":
    case "head+": {
      const length = unit === "bytes" ? count : await findLineStart(wanted, count)
      // A file with fewer lines than wanted gives its whole size here, which for a large file is
      // over the limit as well.
      return length > MAX_BYTES ? null : readPart(path, { start: 0, end: length })
    }
    case "tail":
    case "tail-": {
      const start = unit === "bytes" ? size - count : await findLastLines(wanted)
      return size - start > MAX_BYTES
        ? null
        : readPart(path, { start: Math.max(start, 0), end: size })
    }
    case "tail+": {
      // Counting starts at 1: `tail -n +4` skips 3 lines, and both `+1` and `+0` skip none.
      const skipped = Math.max(count - 1, 0)
      const start = unit === "bytes" ? skipped : await findLineStart(wanted, skipped)
      // The filler is part of the excerpt, so it counts towards the limit too.
      if (skipped + size - start > MAX_BYTES) return null
      // The command still leaves out what comes before.
      const rest = await readPart(path, { start, end: size })
      // For `tail -n +4` three empty lines stand in for the three that were skipped. The command
      // drops those and prints from the true fourth line on.
      return Buffer.concat([Buffer.alloc(skipped, NEWLINE), rest])
    }
    default:
      return null
  }
}

/** Where so many lines have ended. More than anybody can have when that is too far away. */
async function findLineStart({ file, readPart }: Wanted, lineCount: number): Promise<number> {
  let left = lineCount
  for (let start = 0; left > 0 && start < file.size; start += PIECE_BYTES) {
    const piece = await readPart(file.path, { start, end: start + PIECE_BYTES })
    for (let at = piece.indexOf(NEWLINE); at !== -1; at = piece.indexOf(NEWLINE, at + 1)) {
      // The position after the line break, counted from the start of the file. In "a\nb\nc" the
      // second line ends at 3, so two lines give 4.
      if (--left === 0) return start + at + 1
    }
  }
  // `left` is 0 here only if no line was asked for, since the loop returns as soon as it gets
  // there.
  return left === 0 ? 0 : file.size
}

/** Where the last lines begin. The line break at the very end begins none. */
async function findLastLines({ file, count, readPart }: Wanted): Promise<number> {
  let left = count
  if (left === 0) return file.size
  // Goes backwards from before the last byte, so that a final line break isn't counted: for the
  // last line of "a\nb\n" it finds the break at 1 and gives 2. It gives up beyond the limit; the 0
  // returned then makes the excerpt too large, and the caller gets null.
  for (let end = file.size - 1; end > 0 && file.size - end <= MAX_BYTES; end -= PIECE_BYTES) {
    const start = Math.max(end - PIECE_BYTES, 0)
    const piece = await readPart(file.path, { start, end })
    for (let at = piece.lastIndexOf(NEWLINE); at !== -1;) {
      if (--left === 0) return start + at + 1
      // A negative position would be counted from the end of the piece, and the search would start
      // over. So a line break at 0 has to end the loop.
      at = at === 0 ? -1 : piece.lastIndexOf(NEWLINE, at - 1)
    }
  }
  return 0
}
