import { type Command, defineCommand, latin1FromBytes } from "just-bash"
import { complain } from "../output/CommandResult.ts"
import type { RawBytes } from "../RawBytes.ts"
import { createNamedCommand } from "./createNamedCommand.ts"
import { MISSING } from "./describeFileError.ts"

/** Those that look at bytes, each with its options that take a word. */
export const BYTE_COMMANDS = {
  base64: ["-w"],
  gunzip: [],
  gzip: ["-S"],
  md5sum: [],
  od: ["-A", "-j", "-N", "-S", "-t"],
  sha1sum: [],
  sha256sum: [],
  strings: ["-n", "-t"],
  tar: ["-C", "-f"],
  zcat: []
} as const
export type ByteCommandName = keyof typeof BYTE_COMMANDS

/** The emulator's command, which gets the bytes that came as letters through a pipe. */
export function createByteCommand(name: ByteCommandName, rawBytes: RawBytes): Command {
  const original = createNamedCommand(name)
  const withValue: readonly string[] = BYTE_COMMANDS[name]
  return defineCommand(name, async (args, context) => {
    const { exec, fs, cwd, signal } = context
    // The emulator's tar would make it.
    const folder = name === "tar" ? args[args.indexOf("-C") + 1] : undefined
    if (
      args.includes("-C") &&
      folder !== undefined &&
      !(await fs.exists(fs.resolvePath(cwd, folder)))
    ) {
      return complain("tar", `${folder}: Cannot open: ${MISSING}`, 2)
    }
    const isReadingPipe = args.every(
      (argument, index) => argument.startsWith("-") || withValue.includes(args[index - 1] ?? "")
    )
    // Whoever looks at the input has taken it: a loop that reads its lines would end.
    if (!isReadingPipe || exec === undefined) return original.execute(args, context)
    const input = latin1FromBytes(context.stdin)
    const bytes = rawBytes.restore(input)
    if (bytes === input) return original.execute(args, context)
    return exec(name, { cwd, args, stdin: bytes, stdinKind: "bytes", ...(signal && { signal }) })
  })
}
