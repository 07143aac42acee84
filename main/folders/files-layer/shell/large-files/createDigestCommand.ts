/*
 * Hashes files piece by piece when at least one of them is too large to be loaded, and leaves
 * other calls to the emulator's command. One hash object per file takes the pieces in their order.
 */
import { type Command, defineCommand } from "just-bash"
import { createHash } from "node:crypto"
import { createByteCommand } from "../commands/createByteCommand.ts"
import type { RawBytes } from "../RawBytes.ts"
import { runCommand } from "../runningCommand.ts"
import { findLargeFiles, forEachFile, readPieces, type ReadPart } from "./LargeFiles.ts"

const ALGORITHMS = { md5sum: "md5", sha1sum: "sha1", sha256sum: "sha256" } as const
type DigestName = keyof typeof ALGORITHMS

export const isDigestName = (name: string): name is DigestName => Object.hasOwn(ALGORITHMS, name)

/** `sha256sum` and its like, also for files that are too large to be read as a whole, as downloads are. */
export function createDigestCommand(
  name: DigestName,
  readPart: ReadPart,
  rawBytes: RawBytes
): Command {
  const original = createByteCommand(name, rawBytes)
  return defineCommand(name, async (args, context) => {
    // From here on each argument is taken for a file name, so a call with `-c`, or with `-` for
    // the input, has to go to the original.
    const hasOptions = args.some((argument) => argument.startsWith("-"))
    const large = hasOptions ? [] : await findLargeFiles(args, context)
    if (large.length === 0) return original.execute(args, context)
    let stdout = ""
    const stderr = await runCommand(name, context, () =>
      forEachFile(name, args, context, async (file) => {
        const hash = createHash(ALGORITHMS[name])
        for await (const piece of readPieces(file, readPart)) hash.update(piece)
        // Added only after the last piece: a file that fails midway leaves its message in stderr
        // and no digest here.
        stdout += `${hash.digest("hex")}  ${file.operand}\n`
      })
    )
    return { stdout, stderr, exitCode: stderr === "" ? 0 : 1 }
  })
}
