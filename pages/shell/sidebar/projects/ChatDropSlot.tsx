import { useState, type ReactNode } from "react"
import { cn } from "../../../base/design-system/index.ts"
import { useAddChatToProject } from "../../../places/chat/index.ts"
import { CHAT_DRAG_TYPE, getChatIdFromDataTransfer } from "../sections/sidebarDrag.ts"

export interface ChatDropSlotProps {
  readonly projectId: string
  /** The entry of the project. */
  readonly children: ReactNode
}

/** A chat can be dropped on the project inside, and is one of its chats then. */
export function ChatDropSlot({ projectId, children }: ChatDropSlotProps) {
  const [isTarget, setIsTarget] = useState(false)
  const addChatToProject = useAddChatToProject()
  return (
    <div
      className={cn("rounded-control", isTarget && "bg-state-hover ring-1 ring-focus")}
      onDragOver={(event) => {
        if (!event.dataTransfer.types.includes(CHAT_DRAG_TYPE)) return
        event.preventDefault()
        setIsTarget(true)
      }}
      onDragLeave={({ currentTarget, relatedTarget }) => {
        if (!currentTarget.contains(relatedTarget as Node | null)) setIsTarget(false)
      }}
      onDrop={(event) => {
        setIsTarget(false)
        const chatId = getChatIdFromDataTransfer(event.dataTransfer)
        if (!chatId) return
        event.preventDefault()
        addChatToProject({ chatId, projectId })
      }}
    >
      {children}
    </div>
  )
}
