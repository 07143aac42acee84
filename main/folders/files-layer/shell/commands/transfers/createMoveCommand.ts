/*
 * Provides `mv`: operands become transfers, and `move` handles them one at a time. All checks come
 * before the first change, so a refused transfer leaves both ends as they were. A refusal is
 * thrown, which lets `runTransfers` report it and go on with the next.
 */
import { type Command, type CommandContext, defineCommand } from "just-bash"
import { complain } from "../../output/CommandResult.ts"
import { runCommand } from "../../runningCommand.ts"
import { findRefusedOperand } from "../findRefusedOperand.ts"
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

/** In place of the emulator's `mv`, which puts a folder in the place of a file. */
export function createMoveCommand(): Command {
  return defineCommand("mv", (args, context) =>
    runCommand("mv", context, async () => {
      const { values, operands, problem } = readOptions(args, TRANSFER_OPTIONS)
      const transfers = problem ?? (await readTransfers({ values, operands }, context))
      if (typeof transfers === "string") return complain("mv", transfers)
      return runTransfers("mv", transfers, async (transfer) => {
        const isMoved = await move(transfer, context, {
          isNeverReplacing: values.has("no-clobber") || values.has("interactive"),
          isOnlyNewer: values.has("update")
        })
        return isMoved && values.has("verbose")
          ? `renamed '${transfer.source}' -> '${transfer.target}'\n`
          : ""
      })
    })
  )
}

/** False when what stands there is to stay. */
async function move(
  transfer: Transfer,
  context: CommandContext,
  {
    isNeverReplacing,
    isOnlyNewer
  }: { readonly isNeverReplacing: boolean; readonly isOnlyNewer: boolean }
): Promise<boolean> {
  const { source, target } = transfer
  const refusal = findRefusedOperand("mv", source, context)
  if (refusal !== null) throw new TransferRefusal(refusal)
  // A link is looked at as itself, so a link to a folder doesn't count as a folder here.
  const { from, to, stat, present } = await checkTransfer(transfer, context, {
    isLinkFollowed: false
  })
  if (stat.isDirectory && isInside(from, to)) {
    throw new TransferRefusal(`cannot move '${source}' to a subdirectory of itself, '${target}'`)
  }
  // `checkTransfer` has refused mixed kinds, so a folder at the target means that the source is
  // one too. The test for keeping it must stay ahead of the removal, or "-n" would lose an empty
  // folder. With "-u", equal times keep what is there.
  if (present !== null) {
    if (isNeverReplacing || (isOnlyNewer && stat.mtime <= present.mtime)) return false
    // Only an empty folder makes room.
    if (present.isDirectory) await context.fs.rm(to, { recursive: false })
  }
  await context.fs.mv(from, to)
  return true
}
