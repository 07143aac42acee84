import { type Command, defineCommand } from "just-bash"
import { isLocalMountPath } from "../../../mount-paths/index.ts"
import { complain } from "../output/CommandResult.ts"
import { createNamedCommand } from "./createNamedCommand.ts"

/**
 * A change set has no links. The emulator's `ln` would make a copy, or remove what stands in the way and
 * then fail.
 */
export function createLinkCommand(): Command {
  const original = createNamedCommand("ln")
  return defineCommand("ln", async (args, context) => {
    const link = context.fs.resolvePath(context.cwd, args.at(-1) ?? "")
    if (!isLocalMountPath(link)) return original.execute(args, context)
    return complain("ln", "links can't be made on the user's computer. Copy with cp instead")
  })
}
