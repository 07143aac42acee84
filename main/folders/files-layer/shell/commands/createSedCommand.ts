import { type Command, defineCommand } from "just-bash"
import { complain } from "../output/CommandResult.ts"
import { createNamedCommand } from "./createNamedCommand.ts"
import { knowLetters } from "./knowLetters.ts"
import { readOptions } from "./readOptions.ts"

const OPTIONS = {
  expression: { type: "string", short: "e" },
  file: { type: "string", short: "f" },
  quiet: { type: "boolean", short: "n" },
  silent: { type: "boolean" },
  "regexp-extended": { type: "boolean", short: "E" },
  alsoExtended: { type: "boolean", short: "r" },
  separate: { type: "boolean", short: "s" },
  unbuffered: { type: "boolean", short: "u" },
  "in-place": { type: "string", short: "i" }
} as const
/** A substitution that also writes to a file: the emulator's writes every line. */
const WRITING_SUBSTITUTION =
  /s([^\w\s\\])(?:\\[^]|(?!\1)[^\\])*\1(?:\\[^]|(?!\1)[^\\])*\1[a-vx-zA-Z\d]*w/

/** In the new text of a substitution: the emulator's would write "U" instead. */
const CASE_SUBSTITUTION = /s([^\w\s\\])(?:\\[^]|(?!\1)[^\\])*\1(?:\\[^LUElu]|(?!\1)[^\\])*\\[LUElu]/
/** `2a\text` on one line, behind an address or none. The emulator's would write the backslash, too. */
const TEXT_ON_LINE =
  /^(\s*(?:(?:\d+|\$|\/(?:\\[^]|[^/\\])+\/)(?:,(?:\d+|\$|\/(?:\\[^]|[^/\\])+\/))?)?\s*[aic])\\(?=[^\n])/

/** The emulator's `sed`, with the copies that `-i.bak` asks for. */
export function createSedCommand(): Command {
  const original = createNamedCommand("sed")
  return defineCommand("sed", async (asked, context) => {
    const { fs, cwd } = context
    const args = asked.map((argument) => knowLetters(argument.replace(TEXT_ON_LINE, "$1\\\n")))
    if (args.some((argument) => CASE_SUBSTITUTION.test(argument))) {
      return complain("sed", "this shell can't change between small and capital letters. Use awk")
    }
    if (args.some((argument) => WRITING_SUBSTITUTION.test(argument))) {
      return complain("sed", "this shell has no 'w' behind a substitution")
    }
    const suffix = args.map(readSuffix).find((found) => found !== null) ?? null
    if (suffix === null) return original.execute(args, context)
    const plainArgs = args
      .filter((argument) => argument !== "-s" && argument !== "--separate")
      .map((argument) => (readSuffix(argument) === null ? argument : "-i"))
    if (suffix === "") return original.execute(plainArgs, context)

    const { values, operands } = readOptions(
      args.filter((argument) => readSuffix(argument) === null),
      OPTIONS
    )
    const hasScript = values.has("expression") || values.has("file")
    for (const file of hasScript ? operands : operands.slice(1)) {
      const path = fs.resolvePath(cwd, file)
      const copy = suffix.includes("*") ? suffix.replaceAll("*", file) : `${file}${suffix}`
      if (await fs.exists(path)) await fs.cp(path, fs.resolvePath(cwd, copy))
    }
    return original.execute(plainArgs, context)
  })
}

/** What `-i` puts behind the name of the copy; null for other arguments. */
function readSuffix(argument: string): string | null {
  return /^(?:-i|--in-place(?:=|$))(.*)$/s.exec(argument)?.[1] ?? null
}
