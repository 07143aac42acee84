import type { ChatMessage } from "#shared/records/chat/index.ts"
import { useTalkHost } from "../../host/index.ts"
import { usePageLocalFolderApi, type LocalFolderApi } from "../../local-folders/index.ts"
import {
  findAwaitedApprovalPrompts,
  hasPromptlessDesktopApproval,
  isOpen
} from "../prompts/chatApprovalPrompts.ts"
import { useApprovalPrompts } from "../prompts/useApprovalPrompts.ts"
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
  const { api } = usePageLocalFolderApi(true)
  return <ApprovalsOfMessage {...props} api={api} />
}

export interface ApprovalsOfMessageProps extends PendingApprovalProps {
  /** Null where nobody can be asked about files. */
  readonly api: LocalFolderApi | null
}

export function ApprovalsOfMessage({ api, message, isTemporary }: ApprovalsOfMessageProps) {
  const { chatId } = useTalkHost()
  const known = useApprovalPrompts(api)
  const prompts = api ? known : []
  const awaited = findAwaitedApprovalPrompts({ prompts: prompts ?? [], chatId, message })
  const open = awaited.filter(isOpen)
  if (api && open[0]) {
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
  return hasPromptlessDesktopApproval({ prompts, chatId, message }) && <WaitsElsewhereCard />
}
