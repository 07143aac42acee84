/*
 * Sends a start or an answer to the service, then brings the cached messages in line with the
 * execution that comes back. Both actions end in one helper, which writes to the host message if
 * there is one, and otherwise reads messages again, for one chat or for all.
 */
import { useMemo } from "react"
import type { WorkflowExecutionRecord } from "#shared/records/workflows/index.ts"
import type {
  WorkflowAnswerRequest,
  WorkflowMessageKey,
  WorkflowStartRequest
} from "#shared/service/workflow.ts"
import { apiWithoutReact, procedureUtils, queryClient } from "../../../service/query/index.ts"
import { updateStoreMessage, getChatMessagesCache } from "../../chat-data/index.ts"

interface ChatInputWorkflowInteraction {
  readonly start: (request: WorkflowStartRequest) => Promise<void>
  readonly answer: (request: WorkflowAnswerRequest) => Promise<void>
}

interface InteractionOptions {
  /** Without a message to write to, only the request's own chat is read again. */
  readonly hasScopedStartRefresh?: boolean
}

/** Starts a run or answers a step that waits, and notes the run on the message that hosts it. */
export function useActiveChatInputWorkflowInteraction(
  host: WorkflowMessageKey | null,
  { hasScopedStartRefresh = false }: InteractionOptions = {}
): ChatInputWorkflowInteraction {
  // Both functions stay the same as long as the host is the same object; an equal but new host
  // makes new ones.
  return useMemo(() => {
    const keep = async (
      { workflowExecution }: { readonly workflowExecution: WorkflowExecutionRecord },
      { chatId }: WorkflowMessageKey
    ): Promise<void> => {
      const cache = getChatMessagesCache()
      if (host) {
        // The version is part of the key, so the run is noted on this version of the message.
        const key = { chatId: host.chatId, messageId: host.id, messageVersion: host.version }
        updateStoreMessage(cache, key)({ workflowExecution })
      } else if (hasScopedStartRefresh) {
        await cache.refresh({ chatId })
      } else {
        // The filter names no chat, so the message queries of other chats become stale as well.
        await queryClient.invalidateQueries(procedureUtils.message.all.queryFilter())
      }
    }
    return {
      // The call comes first: if it rejects, no message is touched and the caller gets the
      // rejection to handle.
      start: async (request) =>
        keep(await apiWithoutReact.workflow.start.mutate(request), request.assistantMessageKey),
      answer: async (request) =>
        keep(await apiWithoutReact.workflow.answer.mutate(request), request.assistantMessageKey)
    }
  }, [host, hasScopedStartRefresh])
}
