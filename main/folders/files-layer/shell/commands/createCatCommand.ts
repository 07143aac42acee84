import { type Command, decodeBytesToUtf8, defineCommand, unsafeBytesFromLatin1 } from "just-bash"
import { createNamedCommand } from "./createNamedCommand.ts"

/**
 * The emulator's `cat`, whose bytes it counts in two ways once there is a complaint, too: `cat a b 2>/dev/null` would
 * then end the line where one of them is missing.
 */
export function createCatCommand(): Command {
  const original = createNamedCommand("cat")
  return defineCommand("cat", async (args, context) => {
    const result = await original.execute(args, context)
    const { stdout, stderr, exitCode } = result
    if (stderr === "") return result
    return { stdout: decodeBytesToUtf8(unsafeBytesFromLatin1(stdout)), stderr, exitCode }
  })
}
