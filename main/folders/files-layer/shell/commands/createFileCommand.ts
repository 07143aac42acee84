import { type Command, defineCommand } from "just-bash"
import { withExcerpts } from "../large-files/excerpts.ts"
import { findLargeFiles, type ReadPart } from "../large-files/LargeFiles.ts"
import { readRunningCommand, runCommand } from "../runningCommand.ts"
import { createNamedCommand } from "./createNamedCommand.ts"

/** By which a file's type is known. */
const BEGINNING_BYTES = 64 * 1024

/**
 * The emulator's `file`, which takes its limits for numbers (`endLoopsWhenStopped`). They are read before a command
 * begins, so it begins a second time, when it is known which one it is.
 */
export function createFileCommand(readPart: ReadPart): Command {
  const original = createNamedCommand("file")
  return defineCommand("file", async (args, context) => {
    const { exec, cwd, signal } = context
    if (exec === undefined || readRunningCommand()?.name === "file") {
      return original.execute(args, context)
    }
    const excerpts = new Map<string, Uint8Array>()
    for (const { path } of await findLargeFiles(args, context)) {
      excerpts.set(path, await readPart(path, { start: 0, end: BEGINNING_BYTES }))
    }
    return withExcerpts(excerpts, () =>
      runCommand("file", context, () => exec("file", { cwd, args, ...(signal && { signal }) }))
    )
  })
}
