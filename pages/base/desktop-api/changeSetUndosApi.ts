import type { ChangeSetUndoRpcs } from "#shared/desktop/computer-access/rpc.ts"
import type { UndoResult, UndoRow } from "#shared/desktop/computer-access/UndoRow.ts"
import type { RpcRuntime } from "#shared/desktop/rpc/index.ts"
import { onValues } from "../rpc/index.ts"

export type ChangeSetUndosApi = ReturnType<typeof changeSetUndosApi>

/** Takes back what the assistant did to files of this machine. */
export function changeSetUndosApi(ipc: RpcRuntime<typeof ChangeSetUndoRpcs>) {
  return {
    /** Tells null while nobody can say what can be taken back. */
    subscribeChangeSetUndos: (
      chatId: string,
      listener: (rows: readonly UndoRow[] | null) => void
    ): (() => void) =>
      onValues(ipc.subscription("computerAccess.changeSetUndos", { chatId }), listener),
    /** Null when the desktop refuses. Rejects when it can't be asked. */
    undoChangeSet: async (chatId: string, toolCallId: string): Promise<UndoResult | null> => {
      const result = await ipc.command("computerAccess.undoChangeSet", { chatId, toolCallId })
      return result.ok ? result.value : null
    }
  }
}
