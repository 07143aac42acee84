import type { ChangeSet } from "#shared/desktop/files-layer/ChangeSet.ts"
import type { Verdict } from "#shared/desktop/files-layer/messages.ts"
import { whenAborted } from "../../../base/waits/index.ts"
import { listStagingFolders } from "../apply/listStagingFolders.ts"
import type { ProtectedEntries } from "../calls/ProtectedEntries.ts"
import type { ToolCall } from "../calls/ToolCall.ts"

/** Has the host rule on a change set. Never fails: without an answer nothing may be changed. */
export async function decide({
  call: { session, toolName, request, signal },
  changeSet,
  protectedEntries,
  records
}: {
  readonly call: ToolCall
  readonly changeSet: ChangeSet
  readonly protectedEntries: ProtectedEntries
  /** The name of the folder that the apply keeps for its undo. */
  readonly records?: string | undefined
}): Promise<Verdict | "cancelled" | "failed"> {
  const ask = async (): Promise<Verdict | "failed"> => {
    if (request === undefined) return "failed"
    return session.decisionStep(changeSet, {
      callId: request.id,
      toolName,
      protectedEntries,
      nameFoldings: session.readNameFoldings(changeSet),
      stagingFolders: listStagingFolders({ changeSet, folder: session.folder }),
      ...(records !== undefined && { records })
    })
  }
  const answer = ask().catch(() => "failed" as const)
  return (await Promise.race([answer, whenAborted(signal)])) ?? "cancelled"
}
