import { memo, type Ref, type RefObject } from "react"
import { getPendingCodeSessionTaskCallback } from "#shared/records/task-callbacks/index.ts"
import { useSivoStableCallback } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { useCodeQuery } from "../../service/code-procedures/index.ts"
import { queryClient } from "../../service/query/index.ts"
import type { AnswerTaker } from "../../talk/asking/index.ts"
import { AttachmentAcceptsAnyFileProvider } from "../../talk/attachments/index.ts"
import type { ChatInputRecord } from "../../talk/composer/index.ts"
import { findSessionInCache, isOptimisticSessionId } from "../session-records/index.ts"
import type { MessageToSend, UserMessageItem } from "../session/index.ts"
import { useCodeSession } from "../session/index.ts"
import { UNKNOWN_HOST_KIND } from "./model-controls/sessionConfigReads.ts"
import { getSentPrompts } from "./payload/editedContent.ts"
import { SessionQueue } from "./queue/SessionQueue.tsx"
import { useQueuedMessageEditing } from "./queue/useQueuedMessageEditing.ts"
import { SessionChatInput } from "./SessionChatInput.tsx"
import { useTrackSteers } from "./steering/useTrackSteers.ts"

/** What the composer held when a message was taken back. */
export type ComposerDraft = ChatInputRecord

/** How a message is taken back into the composer. Everything else goes through `useChatInput`. */
export interface SessionComposerHandle {
  /** Gives what the composer held. That stays its draft, and comes back once the change is sent or left. */
  readonly restoreRewoundMessage: (item: UserMessageItem) => ComposerDraft | null
  /** One that did not arrive is a draft again, before what was written since. */
  readonly restoreUnsentMessage: (item: UserMessageItem) => void
  /** The change is no longer one: what was written stays, behind the draft from before. */
  readonly keepEditAsDraft: (draftBefore: ComposerDraft | null) => void
}

/** A message that was taken back. What stands in the composer goes in its place. */
export interface ComposerRewind {
  /** False: it was not sent, and comes back into the composer. A failure is told by whoever sends. */
  readonly send: (message: MessageToSend) => Promise<boolean>
  /** The user has thought better of it. The composer is as it was before. */
  readonly onCancel: () => void
}

export interface SessionComposerProps {
  readonly ref?: Ref<SessionComposerHandle>
  /** It may change from the page's own id to the service's: nothing mounts anew. */
  readonly sessionId: string
  readonly projectId: string
  /** Takes what is sent while the agent waits for an answer. */
  readonly taker?: RefObject<AnswerTaker | null>
  readonly rewind?: ComposerRewind | null
  readonly placeholder?: string | undefined
}

/**
 * Where one says more in a session: to the agent at work, after its turn, or in place of what was said
 * before. It stands inside a `CodeSessionProvider` and a `ChatInputProvider`.
 */
export function SessionComposer(props: SessionComposerProps) {
  const { sessionId, projectId } = props
  const { state, turnQueue, actions } = useCodeSession()
  const { data: session } = useCodeQuery(
    ({ sessions }) => sessions.byId.queryOptions({ id: sessionId }),
    { isEnabled: !isOptimisticSessionId(sessionId) }
  )
  const hostKind =
    (session ?? findSessionInCache(queryClient, sessionId))?.currentHostKind ?? UNKNOWN_HOST_KIND
  const editing = useQueuedMessageEditing(sessionId, actions)
  const getPromptHistory = useSivoStableCallback(() => getSentPrompts(state?.messages ?? []))
  useTrackSteers(state, { sessionId, projectId })
  const t = useTranslations("Code.composer")
  const takesAnswer =
    props.taker !== undefined &&
    getPendingCodeSessionTaskCallback(state ?? undefined)?.callbackName === "ask_user_question"
  return (
    <AttachmentAcceptsAnyFileProvider value>
      <SessionQueue
        actions={actions}
        editing={editing}
        activeTurn={state?.activeTurn}
        turnQueue={state?.turnQueue}
        pendingEnqueues={turnQueue.pendingEnqueues}
        pendingSteer={turnQueue.pendingSteer}
      />
      <MemoChatInput
        {...props}
        placeholder={props.placeholder ?? (takesAnswer ? t("placeholder_answer") : undefined)}
        hostKind={hostKind}
        actions={actions}
        editing={editing}
        activeTurn={state?.activeTurn}
        turnQueue={state?.turnQueue}
        contextWindow={state?.contextWindow}
        isSessionReady={state !== null}
        getPromptHistory={getPromptHistory}
        hasHistory={(state?.messages.length ?? 0) > 0}
      />
    </AttachmentAcceptsAnyFileProvider>
  )
}

/** It is not drawn again with each piece of an answer. */
const MemoChatInput = memo(SessionChatInput)
