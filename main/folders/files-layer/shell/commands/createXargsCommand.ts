/*
 * Implements `xargs`: it turns input into lists of words and runs the command once for each list.
 * Options are spelled out and checked first, then `splitXargsInput` gives the items line by line.
 * From there two ways lead to `runLines`: `fillIn` puts one item at a time into the command for
 * `-I`, while `joinItems` packs as many items behind the command as the limits allow. The runs go
 * strictly one after the other, and their output is gathered until the end.
 */
import { type Command, type CommandContext, decodeBytesToUtf8, defineCommand } from "just-bash"
import { FOLDER_SHELL_LIMITS } from "../../limits/folderShellLimits.ts"
import { LIMIT_EXIT_CODE } from "../endLineAtLimit.ts"
import { complain } from "../output/CommandResult.ts"
import { describeFileError } from "./describeFileError.ts"
import { quoteWord } from "./quoteWord.ts"
import { readOptions } from "./readOptions.ts"
import { splitXargsInput } from "./splitXargsInput.ts"

const OPTIONS = {
  replace: { type: "string", short: "I" },
  delimiter: { type: "string", short: "d" },
  null: { type: "boolean", short: "0" },
  "max-args": { type: "string", short: "n" },
  "max-lines": { type: "string", short: "L" },
  "max-procs": { type: "string", short: "P" },
  "max-chars": { type: "string", short: "s" },
  "arg-file": { type: "string", short: "a" },
  "no-run-if-empty": { type: "boolean", short: "r" },
  verbose: { type: "boolean", short: "t" },
  exit: { type: "boolean", short: "x" }
} as const

/**
 * In place of the emulator's `xargs`, which with `-I` cuts names at their blanks and passes quotes on: the
 * command would then work on other files.
 */
export function createXargsCommand(): Command {
  return defineCommand("xargs", async (args, context) => {
    // Reading stops at the command's name, so that the options behind it stay with the command: in
    // `xargs grep -l` the `-l` is for `grep`.
    const { values, operands, problem } = readOptions(spellOut(args), OPTIONS, {
      stopsAtOperand: true
    })
    const text = (name: keyof typeof OPTIONS) => {
      const value = values.get(name)
      return typeof value === "string" ? value : null
    }
    if (problem !== null) return complain("xargs", problem)
    const replaced = text("replace")
    const maxLines = readCount(text("max-lines"))
    // With `-I` the value of `-n` isn't read, so a bad one is no error there.
    const maxArgs = replaced === null ? readCount(text("max-args")) : 1
    const maxLength = readCount(text("max-chars")) ?? FOLDER_SHELL_LIMITS.maxLineLength
    // Null means "not given" and passes, as `Number.isNaN` is true only for NaN. An empty text for
    // `-I` has to stop here: splitting by it would cut each word into letters.
    if (replaced === "" || [maxLines, maxArgs, maxLength].some(Number.isNaN)) {
      return complain("xargs", "an option has a value that can't be used")
    }
    if (replaced !== null && maxLines !== null && maxLines > 1) {
      return complain("xargs", "-I takes one line at a time, so -L can't ask for more")
    }

    let items: readonly (readonly string[])[] | null
    try {
      items = splitXargsInput(await readInput(text("arg-file"), context), {
        delimiter: values.has("null") ? "\0" : text("delimiter"),
        isByLine: replaced !== null,
        maxWords: context.limits.maxArrayElements
      })
    } catch (error) {
      return complain("xargs", describeFileError(error))
    }
    if (items === null) return complain("xargs", "word limit exceeded", LIMIT_EXIT_CODE)
    const command = operands.length === 0 ? ["echo"] : operands
    const isVerbose = values.has("verbose")
    if (replaced !== null) {
      return runLines(fillIn({ items, command, replaced }), isVerbose, context)
    }
    // A real one runs the command once without any words, unless it is told not to.
    const isRunAlone = items.length === 0 && !values.has("no-run-if-empty")
    const lines = joinItems({ items, command, maxLines, maxArgs, maxLength })
    return runLines(isRunAlone ? [command] : lines, isVerbose, context)
  })
}

/** `-i` and `-l` are `-I` and `-L` whose value may be missing. */
function spellOut(args: readonly string[]): readonly string[] {
  const end = args.findIndex((word) => !word.startsWith("-"))
  return args.flatMap((word, index) => {
    const { flags, option, value } =
      /^-(?<flags>[0rtx]*)(?<option>[il])(?<value>.*)$/.exec(word)?.groups ?? {}
    // Only words before the first one without a dash are spelled out. `-0i` becomes `-0 -I {}`,
    // and `-l5` becomes `-L 5`.
    if (option === undefined || (end !== -1 && index > end)) return [word]
    const spelled = option === "i" ? ["-I", value || "{}"] : ["-L", value || "1"]
    return flags ? [`-${flags}`, ...spelled] : spelled
  })
}

async function readInput(file: string | null, { fs, cwd, stdin }: CommandContext): Promise<string> {
  return file === null ? decodeBytesToUtf8(stdin) : fs.readFile(fs.resolvePath(cwd, file))
}

/** Null without a value, NaN for one that is no count. */
function readCount(value: string | null): number | null {
  if (value === null) return null
  // Takes 1 to 999999999; zero, signs and leading zeros give NaN.
  return /^[1-9]\d{0,8}$/.test(value) ? Number(value) : Number.NaN
}

/** One after the other: all of them together could be far longer than the input. */
function* fillIn({
  items,
  command,
  replaced
}: {
  readonly items: readonly (readonly string[])[]
  readonly command: readonly string[]
  readonly replaced: string
}): Iterable<readonly string[]> {
  for (const item of items.flat()) {
    yield command.map((word) => {
      const parts = word.split(replaced)
      // Checked before joining, so that the long text is never built. There is one part more than
      // there are places to fill: `{}{}` has 3 parts, and an item of 10 letters counts as 30.
      if (parts.length * item.length > FOLDER_SHELL_LIMITS.maxStringBytes) {
        throw new Error("the command line is too long")
      }
      // Joining puts the item in literally; as the new text of a string replacement, `$&` in a
      // name would be read as a pattern.
      return parts.join(item)
    })
  }
}

/** One list of words for each run of the command. */
function joinItems({
  items,
  command,
  maxLines,
  maxArgs,
  maxLength
}: {
  /** Line by line. */
  readonly items: readonly (readonly string[])[]
  readonly command: readonly string[]
  readonly maxLines: number | null
  readonly maxArgs: number | null
  readonly maxLength: number
}): string[][] {
  const lines: string[][] = []
  // Each word counts one more for the blank behind it, so `echo` counts 5.
  const commandLength = command.reduce((length, word) => length + word.length + 1, 0)
  let line: string[] = []
  let length = commandLength
  let lineCount = 0
  const end = () => {
    if (line.length > 0) lines.push([...command, ...line])
    line = []
    length = commandLength
    lineCount = 0
  }
  for (const itemsOfLine of items) {
    for (const item of itemsOfLine) {
      // Ends the run before the item that would no longer fit. With `echo` and a limit of 10, `ab`
      // makes 8 and `cd` would make 11, so each gets its own run. An item too long by itself is
      // still passed on, alone, as `end` adds no empty run. A `maxArgs` of null never equals a
      // length.
      if (line.length === maxArgs || length + item.length + 1 > maxLength) end()
      line.push(item)
      length += item.length + 1
    }
    // Blank lines would count too if the input has them as empty lists. A run that was cut within
    // a line starts its count again with that line.
    if (++lineCount === maxLines) end()
  }
  end()
  return lines
}

async function runLines(
  lines: Iterable<readonly string[]>,
  isVerbose: boolean,
  { exec, cwd, signal }: CommandContext
) {
  let stdout = ""
  let stderr = ""
  let exitCode = 0
  for (const [name = "", ...words] of lines) {
    if (exec === undefined) return complain("xargs", "this shell runs no other commands")
    if (isVerbose) stderr += `${[name, ...words].join(" ")}\n`
    // Only the name is quoted; the words go separately as `args`.
    const result = await exec(quoteWord(name), { cwd, args: words, ...(signal && { signal }) })
    stdout += result.stdout
    stderr += result.stderr
    // Those of GNU: the command can't be found or run, it wants no more, it failed.
    if (result.exitCode === 126 || result.exitCode === 127) {
      return { stdout, stderr, exitCode: result.exitCode }
    }
    if (result.exitCode === 255) {
      return { stdout, stderr: `${stderr}xargs: ${name}: exited with status 255\n`, exitCode: 124 }
    }
    // Later runs still take place, and their success doesn't take this back.
    if (result.exitCode !== 0) exitCode = 123
  }
  return { stdout, stderr, exitCode }
}
