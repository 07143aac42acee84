/*
 * Reads the agents that a session has started, and maps them to the records to be shown.
 */
import { useMemo } from "react"
import { useCodeQuery } from "../../../service/code-procedures/index.ts"
import { isOptimisticSessionId } from "../../session-records/index.ts"
import { toSessionSubagent, type SessionSubagentRecord } from "./toSessionSubagent.ts"

/** None while they load, and when they can't be read. */
export function useSessionSubagents(sessionId: string): readonly SessionSubagentRecord[] {
  // An optimistic id is made by the page, so asking the service for it is put off.
  const { data } = useCodeQuery(
    ({ sessions }) => sessions.listSubagents.queryOptions({ sessionId }),
    { isEnabled: !isOptimisticSessionId(sessionId) }
  )
  // The list stays the same object until the data changes.
  return useMemo(() => data?.subagents.map(toSessionSubagent) ?? [], [data])
}
