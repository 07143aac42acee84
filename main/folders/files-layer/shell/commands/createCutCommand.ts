/*
 * Cuts the listed fields or characters out of each line of the files, or of the input when none is
 * named. The options are turned into one function that answers for a single line; cutFiles reads
 * the texts in order and cutText applies that function to them. Wrong options end the command
 * before anything is read, while a file that can't be read costs only its own output.
 */
import { type Command, type CommandContext, decodeBytesToUtf8, defineCommand } from "just-bash"
import { complain } from "../output/CommandResult.ts"
import { runCommand } from "../runningCommand.ts"
import { describeFileError } from "./describeFileError.ts"
import { readOptions } from "./readOptions.ts"

const OPTIONS = {
  fields: { type: "string", short: "f" },
  characters: { type: "string", short: "c" },
  delimiter: { type: "string", short: "d" },
  "output-delimiter": { type: "string" },
  "only-delimited": { type: "boolean", short: "s" },
  complement: { type: "boolean" }
} as const

type IsWanted = (position: number) => boolean
/** Null when nothing is printed of the line. */
type CutLine = (line: string) => string | null

/** In place of the emulator's `cut`, which empties lines that have no delimiter. */
export function createCutCommand(): Command {
  return defineCommand("cut", (args, context) =>
    runCommand("cut", context, async () => {
      const { values, operands, problem } = readOptions(args, OPTIONS)
      const text = (name: keyof typeof OPTIONS) => {
        const value = values.get(name)
        return typeof value === "string" ? value : null
      }
      const [fields, characters] = [text("fields"), text("characters")]
      // With neither list given this reads an empty text, which yields null and is refused below.
      const isListed = readPositions(fields ?? characters ?? "")
      if (problem !== null) return complain("cut", problem)
      // The two are equal when both lists are given or both are absent.
      if ((fields === null) === (characters === null) || isListed === null) {
        return complain("cut", "one list of fields (-f) or characters (-c) is needed")
      }
      const delimiter = text("delimiter") ?? "\t"
      // Counts code points, so an emoji passes as one character although its length is 2.
      if (Array.from(delimiter).length !== 1)
        return complain("cut", "the delimiter must be a single character")

      // With `-f2 --complement`, position 2 gives true !== true and is dropped; position 1 gives
      // false !== true and stays.
      const isWanted: IsWanted = (position) => isListed(position) !== values.has("complement")
      const isSilent = values.has("only-delimited")
      const outputDelimiter = text("output-delimiter")
      const cutLine: CutLine = (line) => {
        const isWhole = fields !== null && !line.includes(delimiter)
        if (isWhole) return isSilent ? null : line
        const parts = fields === null ? Array.from(line) : line.split(delimiter)
        const joint = outputDelimiter ?? (fields === null ? "" : delimiter)
        // Parts keep the order of the line, not of the list: `-d: -f3,1` makes "a:c" of "a:b:c".
        return parts.filter((_, index) => isWanted(index + 1)).join(joint)
      }
      return cutFiles(operands.length === 0 ? ["-"] : operands, cutLine, context)
    })
  )
}

async function cutFiles(files: readonly string[], cutLine: CutLine, context: CommandContext) {
  const { fs, cwd } = context
  const output: string[] = []
  let stderr = ""
  for (const file of files) {
    try {
      const text =
        file === "-"
          ? decodeBytesToUtf8(context.stdin)
          : await fs.readFile(fs.resolvePath(cwd, file))
      output.push(cutText(text, cutLine))
    } catch (error) {
      stderr += `cut: ${file}: ${describeFileError(error)}\n`
    }
  }
  return { stdout: output.join(""), stderr, exitCode: stderr === "" ? 0 : 1 }
}

function cutText(text: string, cutLine: CutLine): string {
  const lines = text.split("\n")
  // The last line break leaves an empty piece, which would print as an extra line. Only one is
  // removed, so "a\n\n" keeps its blank line.
  if (lines.at(-1) === "") lines.pop()
  const cuts = lines.map(cutLine).filter((cut) => cut !== null)
  return cuts.map((cut) => `${cut}\n`).join("")
}

/** From "1,3-5,7-". Positions begin with 1. Null for what is no list. */
function readPositions(list: string): IsWanted | null {
  const ranges = list.split(",").map((part) => {
    const [, from = "", dash, to = ""] = /^(\d{0,9})(-?)(\d{0,9})$/.exec(part) ?? []
    if (from === "" && to === "") return null
    const first = from === "" ? 1 : Number(from)
    // "4" is 4 to 4, "7-" has no end and "-3" starts at 1. "0" and "5-3" fail the check below.
    const last = dash === "" ? first : to === "" ? Number.POSITIVE_INFINITY : Number(to)
    return first >= 1 && last >= first ? { first, last } : null
  })
  // One bad part spoils the whole list.
  if (ranges.includes(null)) return null
  return (position) =>
    ranges.some((range) => range !== null && range.first <= position && position <= range.last)
}
