import type { ReactNode } from "react"
import type { ChatMessage } from "#shared/records/chat/index.ts"
import { useTalkHost } from "../../host/index.ts"
import { usePageLocalFolderApi, type LocalFolderApi } from "../../local-folders/index.ts"
import { findAwaitedApprovalPrompts, isOpen } from "../prompts/chatApprovalPrompts.ts"
import { useApprovalPrompts } from "../prompts/useApprovalPrompts.ts"
import { useIsWaitingForDesktopApproval } from "../prompts/useIsWaitingForDesktopApproval.ts"
import { OpenApproval } from "./OpenApproval.tsx"
import { WaitsElsewhereCard } from "./WaitsElsewhereCard.tsx"

export interface PendingApprovalProps {
  /** That waits. */
  readonly message: ChatMessage
  /** Nothing of the chat may stay on the disk. */
  readonly isTemporary: boolean
}

/** What the chat's newest answer wants to do with people's files: one question after the other. */
export function PendingApproval(props: PendingApprovalProps) {
  const { chatId } = useTalkHost()
  const { message } = props
  const { api } = usePageLocalFolderApi(true)
  const isElsewhere = useIsWaitingForDesktopApproval({ chatId, isOffered: true, message })
  const elsewhere = isElsewhere && <WaitsElsewhereCard />
  if (!api) return elsewhere
  return (
    <ApprovalsOfMessage {...props} api={api}>
      {elsewhere}
    </ApprovalsOfMessage>
  )
}

export interface ApprovalsOfMessageProps extends PendingApprovalProps {
  readonly api: LocalFolderApi
  /** Stands there when all questions of this computer are answered. */
  readonly children?: ReactNode
}

export function ApprovalsOfMessage({
  api,
  message,
  isTemporary,
  children
}: ApprovalsOfMessageProps) {
  const { chatId } = useTalkHost()
  const prompts = useApprovalPrompts(api) ?? []
  const awaited = findAwaitedApprovalPrompts({ prompts, chatId, message })
  const open = awaited.filter(isOpen)
  if (!open[0]) return children
  return (
    <OpenApproval
      // A press or a word that was meant for one question never reaches the next.
      key={open[0].promptId}
      api={api}
      chatId={chatId}
      prompt={open[0]}
      position={awaited.length - open.length + 1}
      count={awaited.length}
      isTemporary={isTemporary}
    />
  )
}
