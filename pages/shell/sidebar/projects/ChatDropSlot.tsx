import type { ReactNode } from "react"
import { useAddChatToProject } from "../../../places/chat/index.ts"
import { DropSlot } from "../sections/DropSlot.tsx"
import { CHAT_DRAG_TYPE } from "../sections/sidebarDrag.ts"

export interface ChatDropSlotProps {
  readonly projectId: string
  /** The entry of the project. */
  readonly children: ReactNode
}

/** A chat can be dropped on the project inside, and is one of its chats then. */
export function ChatDropSlot({ projectId, children }: ChatDropSlotProps) {
  const addChatToProject = useAddChatToProject()
  return (
    <DropSlot
      dragType={CHAT_DRAG_TYPE}
      onDrop={(chatId) => addChatToProject({ chatId, projectId })}
    >
      {children}
    </DropSlot>
  )
}
