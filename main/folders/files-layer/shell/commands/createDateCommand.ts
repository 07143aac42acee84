import { type Command, defineCommand } from "just-bash"
import { complain } from "../output/CommandResult.ts"
import { createNamedCommand } from "./createNamedCommand.ts"
import { describeFileError } from "./describeFileError.ts"

/** The emulator's `date`, with the time of a file: `-r` sorts photos by their years. */
export function createDateCommand(): Command {
  const original = createNamedCommand("date")
  return defineCommand("date", async (args, context) => {
    const { fs, cwd } = context
    const at = args.findIndex((word) => /^(?:-r|--reference=)/.test(word))
    const option = args[at]
    if (option === undefined) return original.execute(args, context)
    const joined = option.replace(/^(?:-r|--reference=)/, "")
    const file = joined || (args[at + 1] ?? "")
    try {
      const { mtime } = await fs.stat(fs.resolvePath(cwd, file))
      const time = ["-d", `@${Math.floor(mtime.getTime() / 1000)}`]
      // The new words take the place of the old: `-r a.jpg +%Y` loses two and `-ra.jpg +%Y` one,
      // so `+%Y` survives in both.
      return await original.execute(args.toSpliced(at, joined ? 1 : 2, ...time), context)
    } catch (error) {
      return complain("date", `${file}: ${describeFileError(error)}`)
    }
  })
}
