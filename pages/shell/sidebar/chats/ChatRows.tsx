import { useMemo } from "react"
import type { ListChat } from "#shared/service/chat.ts"
import { useFormatter } from "../../../base/i18n/index.ts"
import { SidebarLongList } from "../rows/SidebarLongList.tsx"
import { ChatRow } from "./ChatRow.tsx"
import { tellApart } from "./tellApart.ts"
import { useStartOfToday } from "./useStartOfToday.ts"

export interface ChatRowsProps {
  readonly chats: readonly ListChat[]
  /** All that stand around them, where these are only some: none of them may be taken for another one. */
  readonly among?: readonly ListChat[]
  /** They stand below their project. */
  readonly isSubRow?: boolean
}

export function ChatRows({ chats, among = chats, isSubRow = false }: ChatRowsProps) {
  const format = useFormatter()
  const startOfToday = useStartOfToday()
  const moments = useMemo(() => tellApart(among, startOfToday), [among, startOfToday])
  return (
    <SidebarLongList items={chats}>
      {(chat) => {
        const parts = moments.get(chat.id)
        return (
          <ChatRow
            key={chat.id}
            chat={chat}
            moment={parts && format.dateTime(chat.updatedAt, parts)}
            isSubRow={isSubRow}
          />
        )
      }}
    </SidebarLongList>
  )
}
