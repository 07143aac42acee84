/*
 * Implements `trash` by removing each path through the file system inside `runCommand`, with
 * `runAsTrashMove` passed along for that call. `markForTrash` first turns down paths outside the
 * local mount and those already in a Trash. It returns its reason as text instead of throwing, so
 * the loop can report one operand and go on to the next.
 */
import { type Command, type CommandContext, defineCommand } from "just-bash"
import { messageOf } from "#shared/helpers/values/messageOf.ts"
import { isLocalMountPath, namesOf } from "../../../mount-paths/index.ts"
import { runAsTrashMove } from "../../pending/runAsTrashMove.ts"
import { complain } from "../output/CommandResult.ts"
import { runCommand } from "../runningCommand.ts"
import { MISSING } from "./describeFileError.ts"

const TRASH_COMMAND_NAME = "trash"
const TRASH_FOLDER_REFUSAL = "it is in the Trash already"

/** Moves entries to where the user can take them back from. */
export function createTrashCommand(): Command {
  return defineCommand(TRASH_COMMAND_NAME, async (operands, context) => {
    // Looked for among all the words before the first move, so that `trash a -r` leaves `a` where
    // it is.
    const option = operands.find((operand) => operand.startsWith("-"))
    if (option !== undefined) {
      return complain(
        TRASH_COMMAND_NAME,
        `unknown option '${option}': trash takes only paths, and moves a folder with what it holds`
      )
    }
    if (operands.length === 0) return complain(TRASH_COMMAND_NAME, "missing operand")

    let stderr = ""
    for (const operand of operands) {
      const path = context.fs.resolvePath(context.cwd, operand)
      const reason = await runCommand(
        TRASH_COMMAND_NAME,
        context,
        () => markForTrash(context.fs, path),
        runAsTrashMove
      )
      if (reason !== null) stderr += `trash: cannot move '${operand}' to the Trash: ${reason}\n`
    }
    return { stdout: "", stderr, exitCode: stderr === "" ? 0 : 1 }
  })
}

/** Gives the reason why it can't be moved, or null. */
async function markForTrash(files: CommandContext["fs"], path: string): Promise<string | null> {
  if (!isLocalMountPath(path)) {
    // An empty name leads nowhere at all.
    return path.includes("\0") ? MISSING : "only what is on the user's computer has a Trash"
  }
  if (isInTrashFolder(path)) return TRASH_FOLDER_REFUSAL
  try {
    // Recursive without being asked, since a folder moves with what it holds.
    await files.rm(path, { recursive: true })
    return null
  } catch (error) {
    const message = messageOf(error)
    return message.startsWith("ENOENT") ? MISSING : message
  }
}

/** A home's Trash, or a volume's. */
function isInTrashFolder(path: string): boolean {
  // The second name may be any: in `/Users/me/.Trash/a.txt` the first and third decide. The Trash
  // folder itself fits as well as what lies in it.
  const [first, , third] = namesOf(path)
  return (
    (first === "Users" && third === ".Trash") ||
    first === ".Trashes" ||
    (first === "Volumes" && third === ".Trashes")
  )
}
