import { type Command, defineCommand } from "just-bash"
import { createNamedCommand } from "./createNamedCommand.ts"

/** The emulator's `sort`, which with `-h` understands "2M" only where nothing stands behind it. */
export function createSortCommand(): Command {
  const original = createNamedCommand("sort")
  return defineCommand("sort", (args, context) => {
    const isHuman = args.some((word) => /^-[a-zA-Z]*h|^--human/.test(word))
    const hasKey = args.some((word) => /^(?:-[a-zA-Z]*k|--key)/.test(word))
    return original.execute(isHuman && !hasKey ? ["-k1,1", ...args] : args, context)
  })
}
