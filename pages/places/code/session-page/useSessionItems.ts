import { useMemo } from "react"
import type { CodeSessionState } from "#shared/service/code/messages.ts"
import { useNewSessionRequest } from "../../../coding/composer/index.ts"
import { useLocalMcpAppSupport } from "../../../coding/live-apps/index.ts"
import { isOptimisticSessionId } from "../../../coding/session-records/index.ts"
import type { SessionMessage } from "../../../coding/session-records/index.ts"
import {
  foldQuietLoopRuns,
  buildNewSessionThreadItems,
  buildThreadItems,
  type ThreadItem
} from "../../../coding/session/index.ts"
import type { SessionWork } from "../../../talk/steps/index.ts"
import { itemsWithoutCut } from "./itemsWithoutCut.ts"

type LiveState = Pick<CodeSessionState, "status" | "backgroundProcesses" | "subagents"> & {
  readonly messages: readonly SessionMessage[]
}

interface SessionItemsOptions {
  readonly sessionId: string
  /** Of a session that has begun on this page, its first id. */
  readonly conversationKey: string
  readonly state: LiveState | null
  /** What is shown of a session that was there before, until it has a state. */
  readonly knownMessages: readonly SessionMessage[] | null
  /** Where a message was taken back. */
  readonly cutEntryId: string | null
  /** The last answer that was copied from another session. */
  readonly forkBoundaryEntryId: string | undefined
}

const noMessages: readonly SessionMessage[] = []
const noItems: readonly ThreadItem[] = []
const noTurns: readonly number[] = []

/** What the thread of a session shows. One that is being made shows what was asked of it. */
export function useSessionItems({
  sessionId,
  conversationKey,
  state,
  knownMessages,
  cutEntryId,
  forkBoundaryEntryId
}: SessionItemsOptions): readonly ThreadItem[] {
  const request = useNewSessionRequest(conversationKey)
  const work = useSessionWork(state)
  const isMade = !isOptimisticSessionId(sessionId)
  const support = useLocalMcpAppSupport(isMade ? sessionId : null)
  // An app says itself that it is still looking: its message is not read anew.
  const localMcpApps = support === "unsupported" ? support : "supported"
  const messages = state?.messages ?? knownMessages ?? noMessages
  const status = state?.status ?? null
  const asked = useMemo(() => {
    if (!request) return noItems
    // Only the answer was lost when the session is there.
    return buildNewSessionThreadItems(isMade ? { ...request, status: "success" } : request)
  }, [request, isMade])
  const said = useMemo(() => {
    const items = buildThreadItems(messages, status, { ...work, localMcpApps })
    return itemsWithoutCut(foldQuietLoopRuns(items, forkBoundaryEntryId, noTurns), cutEntryId)
  }, [messages, status, work, localMcpApps, cutEntryId, forkBoundaryEntryId])
  return state || (knownMessages && !request) ? said : asked
}

/** What has become of processes and helpers, as steps know them. */
function useSessionWork(state: LiveState | null): SessionWork {
  const processes = state?.backgroundProcesses
  const helpers = state?.subagents
  return useMemo(
    () => ({
      backgroundProcesses: (processes ?? []).map(({ processId, command, status, exitCode }) => ({
        processId,
        command,
        status,
        exitCode: exitCode ?? null
      })),
      subagents: (helpers ?? []).map(({ id, name, status }) => ({
        subagentId: id,
        name,
        state: status
      }))
    }),
    [processes, helpers]
  )
}
