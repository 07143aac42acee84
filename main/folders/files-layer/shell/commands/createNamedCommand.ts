import { type Command, defineCommand } from "just-bash"
import { listReadScopeRefusals } from "../../../folder-rules/index.ts"
import { moveRefusedFailuresToStderr } from "../output/moveRefusedFailuresToStderr.ts"
import { runCommand } from "../runningCommand.ts"

/** They print "cannot open" where others print what they have found. */
const STDOUT_FAILURE_COMMANDS: ReadonlySet<string> = new Set([
  "file",
  "md5sum",
  "sha1sum",
  "sha256sum",
  "tree"
])

/** The emulator's own command, in whose name files are asked for. */
export function createNamedCommand(name: string): Command {
  return defineCommand(name, async (args, context) => {
    const { origCommand } = context
    if (origCommand === undefined) {
      throw new Error(`The shell on the user's computer is missing its bundled ${name} command.`)
    }
    const result = await runCommand(name, context, () => origCommand(args))
    return STDOUT_FAILURE_COMMANDS.has(name)
      ? moveRefusedFailuresToStderr(result, listReadScopeRefusals())
      : result
  })
}
