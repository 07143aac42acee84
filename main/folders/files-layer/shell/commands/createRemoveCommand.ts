/*
 * Implements `rm` on the context's file system, one operand after the other. Options are read
 * first, and a problem there ends the command before anything is removed. After that, a refusal or
 * failure only adds a line to `stderr`, and the next operand still gets its turn. The exit code
 * follows from `stderr`: one line in it makes the whole command fail.
 */
import { type Command, defineCommand } from "just-bash"
import { complain } from "../output/CommandResult.ts"
import { runCommand } from "../runningCommand.ts"
import { describeFileError, MISSING } from "./describeFileError.ts"
import { findRefusedOperand } from "./findRefusedOperand.ts"
import { readOptions } from "./readOptions.ts"

const OPTIONS = {
  recursive: { type: "boolean", short: "r" },
  alsoRecursive: { type: "boolean", short: "R" },
  force: { type: "boolean", short: "f" },
  dir: { type: "boolean", short: "d" },
  verbose: { type: "boolean", short: "v" },
  "preserve-root": { type: "boolean" },
  // The root stays all the same.
  "no-preserve-root": { type: "boolean" },
  "one-file-system": { type: "boolean" }
} as const

/**
 * In place of the emulator's `rm`, which with `-f` is silent about all that it could not remove, and which
 * looks through links at what they lead to.
 */
export function createRemoveCommand(): Command {
  return defineCommand("rm", (args, context) =>
    runCommand("rm", context, async () => {
      const { fs, cwd } = context
      const { values, operands, problem } = readOptions(args, OPTIONS)
      const isRecursive = values.has("recursive") || values.has("alsoRecursive")
      const isForced = values.has("force")
      if (problem !== null) return complain("rm", problem)
      // With `-f` an empty list is no error: the loop has nothing to do, and the exit code is 0.
      if (operands.length === 0 && !isForced) return complain("rm", "missing operand")

      let stdout = ""
      let stderr = ""
      for (const operand of operands) {
        const refusal = findRefusedOperand("rm", operand, context)
        if (refusal !== null) {
          stderr += `rm: ${refusal}\n`
          continue
        }
        const path = fs.resolvePath(cwd, operand)
        try {
          // `lstat` describes a link itself, so a link to a folder doesn't count as a folder and
          // needs no `-r`. It also throws for a missing path.
          const { isDirectory } = await fs.lstat(path)
          if (isDirectory && !isRecursive && !values.has("dir")) throw new Error("Is a directory")
          await fs.rm(path, { recursive: isRecursive })
          if (values.has("verbose")) stdout += `removed '${operand}'\n`
        } catch (error) {
          const reason = describeFileError(error)
          // `-f` hides only this one reason; others are still reported.
          if (reason === MISSING && isForced) continue
          stderr += `rm: cannot remove '${operand}': ${reason}\n`
        }
      }
      return { stdout, stderr, exitCode: stderr === "" ? 0 : 1 }
    })
  )
}
