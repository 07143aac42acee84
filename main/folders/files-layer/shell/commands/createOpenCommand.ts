import { type Command, type CommandContext, defineCommand } from "just-bash"
import { lookBeforeChange } from "../../pending/lookBeforeChange.ts"
import { complain } from "../output/CommandResult.ts"
import { runCommand } from "../runningCommand.ts"
import { describeFileError } from "./describeFileError.ts"

/** No program has such a name. */
export const OPEN_COMMAND_NAME = "__open"

/**
 * Tells whether a file can be written to. A real shell finds out when it opens it, and then leaves out this
 * one command; the emulator would end the whole line.
 */
export function createOpenCommand(): Command {
  return defineCommand(OPEN_COMMAND_NAME, async ([target, ...others], context) => {
    if (target === undefined || others.length > 0) {
      return complain("bash", "ambiguous redirect")
    }
    try {
      await runCommand("bash", context, () => open(target, context), lookBeforeChange)
      return { stdout: "", stderr: "", exitCode: 0 }
    } catch (error) {
      return complain("bash", `${target}: ${describeFileError(error)}`)
    }
  })
}

async function open(target: string, { fs, cwd }: CommandContext): Promise<void> {
  const path = fs.resolvePath(cwd, target)
  const stat = await fs.stat(path).catch(() => null)
  // The shell itself complains about folders.
  if (stat === null) {
    await fs.writeFile(path, "")
    await fs.rm(path)
  } else if (stat.isFile) {
    await fs.appendFile(path, "")
  }
}
