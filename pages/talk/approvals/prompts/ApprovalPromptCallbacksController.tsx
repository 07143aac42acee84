import { useEffect, useMemo, useRef } from "react"
import type { HeldApprovalPrompt } from "#shared/desktop/computer-access/ApprovalPrompt.ts"
import type { ChatMessage, MessageKey, TaskCallbackAnswer } from "#shared/records/chat/index.ts"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import { reportLocalFolderFailure, type LocalFolderApi } from "../../local-folders/index.ts"
import { dropApproval, holdApproval } from "../card/heldApprovals.ts"
import {
  findAwaitedApprovalPrompts,
  isOpen,
  listAnsweredApprovalCallbacks,
  type AnsweredApprovalCallback
} from "./chatApprovalPrompts.ts"

export interface ApprovalPromptCallbacksControllerProps {
  readonly chatId: string
  /** The chat's newest answer, while nobody is writing it. */
  readonly message: ChatMessage | null
  readonly prompts: readonly HeldApprovalPrompt[]
  /** Prompts that were asked while the chat had no id, and that are known to be its own. */
  readonly draftPromptIds: readonly string[]
  readonly api: LocalFolderApi
  /** Tells whether the service has taken them. */
  readonly onTaskCallbackResume: (
    message: MessageKey,
    results: TaskCallbackAnswer[]
  ) => Promise<boolean>
}

/** Goes on with an answer once the person has said what it may do. Stands beside its chat for good. */
export function ApprovalPromptCallbacksController({
  chatId,
  message,
  prompts,
  draftPromptIds,
  api,
  onTaskCallbackResume
}: ApprovalPromptCallbacksControllerProps) {
  const refiled = useRef(new Set<string>())
  const submitted = useRef(new Set<string>())

  useEffect(() => {
    for (const promptId of draftPromptIds) {
      if (refiled.current.has(promptId)) continue
      refiled.current.add(promptId)
      api.refileApprovalPrompt(promptId, chatId).catch((error: unknown) => {
        reportLocalFolderFailure(api, { action: "refile_prompt", chat: { chatId }, error })
      })
    }
  }, [api, chatId, draftPromptIds])

  const answers = useMemo(() => {
    // The service wants to hear of all that the answer waits for in one go.
    const isAsking = findAwaitedApprovalPrompts({ prompts, chatId, message }).some(isOpen)
    return message && !isAsking ? listAnsweredApprovalCallbacks(prompts, message) : []
  }, [chatId, message, prompts])
  const submit = useSivoStableCallback(async (answers: readonly AnsweredApprovalCallback[]) => {
    const fresh = answers.filter((answer) => !submitted.current.has(toAnswerKey(answer)))
    if (!message || fresh.length === 0) return
    for (const answer of fresh) submitted.current.add(toAnswerKey(answer))
    if (await onTaskCallbackResume(message, fresh.map(toResult))) {
      for (const { promptId } of fresh) dropApproval(promptId)
      return
    }
    for (const { promptId } of fresh) holdApproval(promptId, { isLost: true })
    try {
      await api.clearApprovalPromptAnswers(
        fresh.map(({ promptId, answeredAt }) => ({ promptId, answeredAt }))
      )
    } catch (error) {
      reportLocalFolderFailure(api, { action: "clear_answers", chat: { chatId }, error })
    }
  })
  useEffect(() => void submit(answers), [answers, submit])
  return null
}

/** The next answer to the same prompt has another time. */
const toAnswerKey = ({ callbackId, promptId, answeredAt }: AnsweredApprovalCallback): string =>
  JSON.stringify([callbackId, promptId, answeredAt])

/**
 * What was answered stays on this machine. The record is the same in all windows, so that the service sees
 * one answer in what two of them send.
 */
const toResult = ({
  callbackId,
  promptId,
  answeredAt
}: AnsweredApprovalCallback): TaskCallbackAnswer => ({
  callbackId,
  callbackName: "await_desktop_approval",
  result: { promptId, answeredAt }
})
