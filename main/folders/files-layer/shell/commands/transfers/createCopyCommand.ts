/*
 * Provides `cp`: operands become transfers, and `copy` handles them one at a time. A folder with
 * nothing at its target is copied in a single call. Where a folder already stands, `copy` goes
 * through the entries and calls itself for each, so the two are joined and every file is decided
 * on separately. A refusal is thrown, and `runTransfers` turns it into a line of stderr before it
 * goes on.
 */
import { type Command, type CommandContext, defineCommand, type FsStat } from "just-bash"
import { posix } from "node:path"
import { complain } from "../../output/CommandResult.ts"
import { runCommand } from "../../runningCommand.ts"
import { readOptions } from "../readOptions.ts"
import {
  checkTransfer,
  isInside,
  readTransfers,
  runTransfers,
  TRANSFER_OPTIONS,
  type Transfer,
  TransferRefusal
} from "./readTransfers.ts"

const OPTIONS = {
  ...TRANSFER_OPTIONS,
  recursive: { type: "boolean", short: "r" },
  alsoRecursive: { type: "boolean", short: "R" },
  archive: { type: "boolean", short: "a" },
  preserve: { type: "boolean", short: "p" },
  // Links are never made.
  "no-dereference": { type: "boolean", short: "P" },
  alsoNoDereference: { type: "boolean", short: "d" },
  "one-file-system": { type: "boolean", short: "x" }
} as const

/**
 * In place of the emulator's `cp`, which puts a folder in the place of a file, copies "a/b/" to another
 * name, and can't join folders.
 */
export function createCopyCommand(): Command {
  return defineCommand("cp", (args, context) =>
    runCommand("cp", context, async () => {
      const { values, operands, problem } = readOptions(args, OPTIONS)
      // With a wrong option, no operand is looked at.
      const transfers = problem ?? (await readTransfers({ values, operands }, context))
      if (typeof transfers === "string") return complain("cp", transfers)
      const has = (...names: readonly (keyof typeof OPTIONS)[]) =>
        names.some((name) => values.has(name))
      // Several options can set one flag, and `-a` sets two: recursive and kept.
      const copying = {
        isRecursive: has("recursive", "alsoRecursive", "archive"),
        isKept: has("preserve", "archive"),
        isNeverReplacing: has("no-clobber", "interactive"),
        isOnlyNewer: has("update")
      }
      return runTransfers("cp", transfers, async (transfer) => {
        const isCopied = await copy(transfer, copying, context)
        return isCopied && has("verbose") ? `'${transfer.source}' -> '${transfer.target}'\n` : ""
      })
    })
  )
}

interface Copying {
  readonly isRecursive: boolean
  /** The copy has the times of its source. */
  readonly isKept: boolean
  readonly isNeverReplacing: boolean
  readonly isOnlyNewer: boolean
}

/** False when what stands there is to stay. */
async function copy(
  transfer: Transfer,
  copying: Copying,
  context: CommandContext
): Promise<boolean> {
  const { source, target } = transfer
  const { fs } = context
  const { from, to, stat, present } = await checkTransfer(transfer, context, {
    isLinkFollowed: true
  })
  if (!stat.isDirectory) {
    if (present !== null && !isReplaced(stat, present, copying)) return false
    await fs.cp(from, to)
    // Has to follow the copy, as writing the file would set a new time.
    if (copying.isKept) await fs.utimes(to, stat.mtime, stat.mtime)
    return true
  }
  if (!copying.isRecursive) {
    throw new TransferRefusal(`-r not specified; omitting directory '${source}'`)
  }
  // Checked before anything is written: copying "a" to "a/b" would add to the folder that is being
  // read.
  if (isInside(from, to)) {
    throw new TransferRefusal(`cannot copy a directory, '${source}', into itself, '${target}'`)
  }
  if (present === null) {
    await fs.cp(from, to, { recursive: true })
    return true
  }
  const names = await fs.readdir(from)
  const children = names.map((name) => ({
    source: posix.join(source, name),
    target: posix.join(target, name)
  }))
  // Only stderr counts here. With "-v" the folder gets one line, and its entries get none.
  const { stderr } = await runTransfers("cp", children, async (child) => {
    await copy(child, copying, context)
    return ""
  })
  // The others are copied all the same.
  if (stderr !== "") throw new TransferRefusal(stderr.trimEnd().replace(/^cp: /, ""))
  // Also true when some entries inside were left as they stood.
  return true
}

function isReplaced(
  source: FsStat,
  present: FsStat,
  { isNeverReplacing, isOnlyNewer }: Copying
): boolean {
  // With "-u", equal times leave the present file in place.
  return !isNeverReplacing && (!isOnlyNewer || source.mtime > present.mtime)
}
