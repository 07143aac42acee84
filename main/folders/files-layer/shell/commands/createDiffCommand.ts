import { type Command, type CommandContext, decodeBytesToUtf8, defineCommand } from "just-bash"
import { complain } from "../output/CommandResult.ts"
import { createNamedCommand } from "./createNamedCommand.ts"

/** A few seconds of the emulator's `diff`, which nothing can stop. */
const MAX_STEPS = 30_000_000

/** The emulator's `diff`, but for files that would keep it busy for minutes. */
export function createDiffCommand(): Command {
  const original = createNamedCommand("diff")
  return defineCommand("diff", async (args, context) => {
    const operands = args.filter((argument) => argument === "-" || !argument.startsWith("-"))
    const texts = await Promise.all(operands.map((operand) => readLines(operand, context)))
    const [left, right] = texts
    if (texts.length !== 2 || !left || !right || !isTooDifferent(left, right)) {
      return original.execute(args, context)
    }
    const problem = "have too little in common to compare them line by line"
    return complain("diff", `${operands.join(" and ")} ${problem}`, 2)
  })
}

/** Null for what the command itself will complain about. */
async function readLines(
  operand: string,
  { fs, cwd, stdin }: CommandContext
): Promise<readonly string[] | null> {
  if (operand === "-") return decodeBytesToUtf8(stdin).split("\n")
  return fs.readFile(fs.resolvePath(cwd, operand)).then(
    (text) => text.split("\n"),
    () => null
  )
}

/** Looks for the shortest way from one to the other (Myers), and gives up when it is long. */
function isTooDifferent(left: readonly string[], right: readonly string[]): boolean {
  const longest = left.length + right.length
  // How far each diagonal reaches into the left text.
  const reached = new Int32Array(2 * longest + 3)
  let steps = 0
  for (let edits = 0; edits <= longest; edits++) {
    for (let diagonal = -edits; diagonal <= edits; diagonal += 2) {
      const below = reached[longest + diagonal] ?? 0
      const above = reached[longest + diagonal + 2] ?? 0
      const isDown = diagonal === -edits || (diagonal !== edits && below < above)
      let x = isDown ? above : below + 1
      while (x < left.length && x - diagonal < right.length && left[x] === right[x - diagonal]) {
        x++
        steps++
      }
      reached[longest + diagonal + 1] = x
      if (x >= left.length && x - diagonal >= right.length) return false
    }
    steps += edits + 1
    if (steps > MAX_STEPS) return true
  }
  return false
}
