/*
 * Sorts out the words given to `awk`, rewrites the program and hands both to the bundled command.
 * readCall yields either the parts of the call or a text that says what is wrong; readProgram then
 * gathers the program's text, and rewriteAwkProgram goes over it. Each complaint made here has
 * exit code 2 and comes before the bundled command runs.
 */
import { type Command, type CommandContext, defineCommand } from "just-bash"
import { complain } from "../../output/CommandResult.ts"
import { createNamedCommand } from "../createNamedCommand.ts"
import { describeFileError } from "../describeFileError.ts"
import { rewriteAwkProgram, setsRecordSeparator, toSeparator } from "./rewriteAwkProgram.ts"

/**
 * The name ends at the first equals sign, so `a=b=c` sets a to `b=c`. The s flag lets a value span
 * several lines.
 */
const ASSIGNMENT = /^([A-Za-z_]\w*)=(.*)$/s
/** The emulator takes them from a program only. */
const SPECIAL = /^(?:O?FS|ORS|F?NR|SUBSEP|CONVFMT|OFMT)$/

/**
 * The emulator's `awk`, which leaves out without a word what it doesn't know: with `-v OFS=,` a table would lose its
 * commas. It gets a program that says the same in another way.
 */
export function createAwkCommand(): Command {
  const original = createNamedCommand("awk")
  return defineCommand("awk", async (args, context) => {
    const call = readCall(args)
    if (typeof call === "string") return complain("awk", call, 2)
    let program: string
    try {
      program = await readProgram(call, context)
    } catch (error) {
      return complain("awk", describeFileError(error), 2)
    }
    const isSet = call.variables.some(({ name }) => name === "RS")
    // As a variable RS is refused whatever its value; a program may still set it to "\n".
    if (isSet || setsRecordSeparator(program)) {
      return complain("awk", "this shell's reads line by line, so RS can't be set", 2)
    }
    // Blocks put before the program let its own BEGIN see the `-v` values; those put after it take
    // effect later, but still before the first line is read. `-v OFS=,` becomes `BEGIN { OFS = ","
    // }`.
    const begin = (isBefore: boolean) =>
      call.variables
        .filter((variable) => variable.isBefore === isBefore && SPECIAL.test(variable.name))
        .map(({ name, value }) => `BEGIN { ${name} = ${quote(value)} }\n`)
        .join("")
    // The added blocks have to be rewritten too: `-v FS=.` gets its dot escaped only here.
    const whole = rewriteAwkProgram(`${begin(true)}${program}\n${begin(false)}`)
    const others = call.variables.filter(({ name }) => !SPECIAL.test(name))
    return original.execute(
      [
        ...call.separator,
        ...others.flatMap(({ name, value }) => ["-v", `${name}=${value}`]),
        whole.trimEnd(),
        ...call.files
      ],
      context
    )
  })
}

interface Variable {
  readonly name: string
  readonly value: string
  /** Known to the program from its beginning on. */
  readonly isBefore: boolean
}

interface AwkCall {
  readonly separator: readonly string[]
  readonly variables: readonly Variable[]
  readonly programFiles: readonly string[]
  readonly program: string
  readonly files: readonly string[]
}

/** A text is what is wrong with it. */
function readCall(args: readonly string[]): AwkCall | string {
  const variables: Variable[] = []
  const programFiles: string[] = []
  let separator: readonly string[] = []
  const waiting = [...args]
  // A lone `-` doesn't match, so it ends the options and stays an operand.
  for (let word = waiting[0]; word !== undefined && /^-./.test(word); word = waiting[0]) {
    waiting.shift()
    if (word === "--") break
    const [, option, joined] = /^-([Fvf])(.*)$/s.exec(word) ?? []
    if (option === undefined) return `this shell has no option '${word}'`
    // `-F,` carries its value, `-F ,` takes the next word. An empty next word counts as a value.
    const value = joined || waiting.shift()
    if (value === undefined) return `option '${word}' needs a value`
    if (option === "F") separator = ["-F", toSeparator(value)]
    else if (option === "f") programFiles.push(value)
    else {
      const [, name, text = ""] = ASSIGNMENT.exec(value) ?? []
      if (name === undefined) return `'${value}' sets no variable`
      variables.push({ name, value: text, isBefore: true })
    }
  }
  // With `-f` the first operand is already a file or an assignment.
  const program = programFiles.length === 0 ? waiting.shift() : ""
  if (program === undefined) return "missing program"
  const files: string[] = []
  for (const operand of waiting) {
    const [, name, value = ""] = ASSIGNMENT.exec(operand) ?? []
    if (name === undefined) files.push(operand)
    else if (files.length > 0) return `'${operand}' has to stand before the files`
    else variables.push({ name, value, isBefore: false })
  }
  return { separator, variables, programFiles, program, files }
}

async function readProgram(
  { program, programFiles }: AwkCall,
  { fs, cwd }: CommandContext
): Promise<string> {
  const texts = [program]
  for (const file of programFiles) texts.push(await fs.readFile(fs.resolvePath(cwd, file)))
  return texts.join("\n")
}

/** Backslashes mean the same in both places. */
function quote(value: string): string {
  // A bare quote or line break would end the text early inside the BEGIN block.
  return `"${value.replaceAll('"', String.raw`\"`).replaceAll("\n", String.raw`\n`)}"`
}
