import type { ChangeSet } from "#shared/desktop/files-layer/ChangeSet.ts"
import type { Verdict } from "#shared/desktop/files-layer/messages.ts"
import { listStagingFolders } from "../apply/listStagingFolders.ts"
import type { ToolCall } from "../server/ToolCall.ts"
import type { ProtectedEntries } from "./addProtectedOnDisk.ts"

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
  const cancelled = Promise.withResolvers<"cancelled">()
  const cancel = () => cancelled.resolve("cancelled")
  signal.addEventListener("abort", cancel, { once: true })
  if (signal.aborted) cancel()

  const ask = async (): Promise<Verdict | "failed"> => {
    if (request === undefined) return "failed"
    return session.decisionStep(changeSet, {
      callId: request.id,
      toolName,
      protectedEntries,
      nameFoldings: await session.readNameFoldings(changeSet),
      stagingFolders: listStagingFolders({ changeSet, folder: session.folder }),
      ...(records !== undefined && { records })
    })
  }
  try {
    return await Promise.race([ask().catch(() => "failed" as const), cancelled.promise])
  } finally {
    signal.removeEventListener("abort", cancel)
  }
}
