import type { Query, QueryClient } from "@tanstack/react-query"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { codeTrpcKeys } from "../../../service/code-procedures/index.ts"
import { findSessionInCache } from "./findSession.ts"
import { readPinnedSessionsGroup } from "./pinnedSessions.ts"
import { invalidateSessionLists } from "./projectCaches.ts"

/** Reads pull requests again that were asked for together with those of the session. */
export async function rerunArtifactsBatchesContaining(
  queryClient: QueryClient,
  sessionId: string,
  keys = codeTrpcKeys
): Promise<void> {
  const batches = {
    ...keys.sessions.listArtifactsBySessions.pathFilter(),
    predicate: ({ queryKey }: Pick<Query, "queryKey">) =>
      readBatch(queryKey.at(-1)).includes(sessionId)
  }
  // An answer on its way tells how things were before.
  await queryClient.cancelQueries(batches)
  await queryClient.invalidateQueries(batches)
}

function readBatch(keyOptions: unknown): readonly unknown[] {
  const input = isRecord(keyOptions) ? keyOptions["input"] : undefined
  const sessionIds = isRecord(input) ? input["sessionIds"] : undefined
  return Array.isArray(sessionIds) ? sessionIds : []
}

/** A subagent of the session has begun or stopped to wait for the user. */
export function applySubagentChange(
  queryClient: QueryClient,
  parentId: string,
  isSubagentWaiting: boolean
): void {
  const { sessions } = codeTrpcKeys
  const invalidate = (filter: Parameters<QueryClient["invalidateQueries"]>[0]): void =>
    void queryClient.invalidateQueries(filter)
  invalidate(sessions.listSubagents.queryFilter({ sessionId: parentId }))
  const parent = findSessionInCache(queryClient, parentId)
  if (!parent || (parent.hasWaitingSubagent === true) === isSubagentWaiting) return
  invalidate(sessions.byId.queryFilter({ id: parentId }))
  void invalidateSessionLists(queryClient, parent)
  if (readPinnedSessionsGroup(queryClient).find(parentId)) {
    invalidate(sessions.listPinned.pathFilter())
  }
}
