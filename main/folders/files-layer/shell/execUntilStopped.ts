import { messageOf } from "#shared/helpers/values/messageOf.ts"
import type { FolderShell } from "./createFolderShell.ts"
import { type CommandResult, complain } from "./output/CommandResult.ts"

/** Never fails: what goes wrong with a command is for the assistant to read, as in any shell. */
export async function execUntilStopped({
  shell,
  command,
  signal
}: {
  readonly shell: Pick<FolderShell, "run">
  readonly command: string
  readonly signal: AbortSignal
}): Promise<CommandResult> {
  try {
    return await shell.run(command, signal)
  } catch (error) {
    return complain("bash", messageOf(error))
  }
}
