import type { ListChat } from "#shared/service/chat.ts"
import { SidebarLongList } from "../rows/SidebarLongList.tsx"
import { ChatRow } from "./ChatRow.tsx"

export interface ChatRowsProps {
  readonly chats: readonly ListChat[]
  /** They stand below their project. */
  readonly isSubRow?: boolean
}

export const ChatRows = ({ chats, isSubRow = false }: ChatRowsProps) => (
  <SidebarLongList items={chats}>
    {(chat) => <ChatRow key={chat.id} chat={chat} isSubRow={isSubRow} />}
  </SidebarLongList>
)
