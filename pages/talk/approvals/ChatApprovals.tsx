import { useEffect, useMemo, useRef, useState } from "react"
import type { HeldApprovalPrompt } from "#shared/desktop/computer-access/ApprovalPrompt.ts"
import {
  isSameMessage,
  type MessageKey,
  type TaskCallbackAnswer
} from "#shared/records/chat/index.ts"
import { messageAwaitsTaskCallbackResults } from "#shared/records/task-callbacks/index.ts"
import { useSivoStableCallback } from "../../base/design-system/index.ts"
import { useChat } from "../conversation/index.ts"
import {
  keepNewChatFolders,
  useReportingLocalFolderApi,
  type LocalFolderApi
} from "../local-folders/index.ts"
import { ApprovalPromptCallbacksController } from "./prompts/ApprovalPromptCallbacksController.tsx"
import {
  findAllChatApprovalPrompts,
  findDeadApprovalPrompts
} from "./prompts/chatApprovalPrompts.ts"
import { useApprovalPrompts } from "./prompts/useApprovalPrompts.ts"

export interface ChatApprovalsProps {
  /** Whether the chat may have folders of this computer. */
  readonly isOffered: boolean
}

/** Takes what the person has allowed to the chat's answer, and closes questions that nobody asks any more. */
export function ChatApprovals({ isOffered }: ChatApprovalsProps) {
  const { api } = useReportingLocalFolderApi(isOffered)
  const { chatId } = useChat()
  const prompts = useApprovalPrompts(api)
  // Most chats are never asked anything, and their answers are written without all this.
  if (!api || !prompts || prompts.length === 0 || chatId === null) return null
  return <FollowedApprovals api={api} chatId={chatId} prompts={prompts} />
}

export interface FollowedApprovalsProps {
  readonly api: LocalFolderApi
  readonly chatId: string
  readonly prompts: readonly HeldApprovalPrompt[]
}

export function FollowedApprovals({ api, chatId, prompts }: FollowedApprovalsProps) {
  const { conversation, isGenerating, messages, unsent } = useChat()
  const last = messages.at(-1)

  const { draftKey } = conversation.place
  const [hasFolders, setHasFolders] = useState(false)
  useEffect(() => {
    void keepNewChatFolders(api, { chatId, draftKey }).then(() => setHasFolders(true))
  }, [api, chatId, draftKey])
  const draftPromptIds = useMemo(() => {
    // The draft moves as a whole. A chat that has a prompt already would not get its folders.
    const own = hasFolders ? findAllChatApprovalPrompts({ prompts, chatId, messages }) : []
    return own.flatMap(({ chat, promptId }) => ("draftKey" in chat ? [promptId] : []))
  }, [chatId, hasFolders, messages, prompts])

  const closed = useRef(new Set<string>())
  useEffect(() => {
    // A question that does not get through can be taken back, and then the answer waits again.
    if (unsent) return
    const dead = findDeadApprovalPrompts({ prompts, chatId, messages }).filter(
      ({ promptId }) => !closed.current.has(promptId)
    )
    if (dead.length === 0) return
    for (const { promptId } of dead) closed.current.add(promptId)
    const calls = dead.map(({ toolCallId }) => toolCallId)
    api.closeApprovalPrompts(chatId, calls).catch(() => {})
  }, [api, chatId, messages, prompts, unsent])

  const resume = useSivoStableCallback(
    async (answer: MessageKey, results: TaskCallbackAnswer[]): Promise<boolean> => {
      if (await conversation.onTaskCallbackResume(answer, results)) return true
      // The person answers again: what they said before must not go out by itself meanwhile.
      conversation.forgetUnsentAnswers()
      // Or it has them, and only its reply got lost.
      void conversation.refreshMessages()
      const known = conversation.messages.find((message) => isSameMessage(message, answer))
      const callbackIds = results.map(({ callbackId }) => callbackId)
      // Else another window was faster, and the answers are about to be taken.
      return !messageAwaitsTaskCallbackResults(known, callbackIds)
    }
  )
  return (
    <ApprovalPromptCallbacksController
      chatId={chatId}
      message={last?.role === "assistant" && !isGenerating ? last : null}
      prompts={prompts}
      draftPromptIds={draftPromptIds}
      api={api}
      onTaskCallbackResume={resume}
    />
  )
}
