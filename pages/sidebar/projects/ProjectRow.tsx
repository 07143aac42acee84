import type { ProductType } from "#shared/chat/kinds.ts"
import type { Project } from "#shared/service/project.ts"
import { SIDEBAR_EVENT_METADATA, TrackingEventName } from "#shared/telemetry/index.ts"
import { useQuery } from "@tanstack/react-query"
import { useState } from "react"
import { toListChat, useStore } from "../../chat-lists/index.ts"
import { IconFolder, IconFolderOpen, SivoSidebar } from "../../design-system/index.ts"
import { useAppNavigationSelector } from "../../navigation/index.ts"
import { getUrlChatIdFromPathname } from "../../product-surfaces/index.ts"
import { procedureUtils, queryClient } from "../../query/index.ts"
import { track } from "../../telemetry/index.ts"
import { ChatMark, ChatRow } from "../chats/ChatRow.tsx"
import { listStaleTimeMs } from "../chats/useChatsList.ts"
import { SidebarRow } from "../rows/SidebarRow.tsx"
import { SidebarRowLeadingIcon } from "../rows/SidebarRowLeadingIcon.tsx"
import { SidebarSubRowsMotion } from "../rows/SidebarSubRows.tsx"

export interface ProjectRowProps {
  readonly project: Project
  readonly productType: ProductType
}

/** Opens to the project's chats. */
export function ProjectRow({ project: { id, name }, productType }: ProjectRowProps) {
  const hasOpenChat = useOpenChatProjectId() === id
  const [isOpen, setIsOpen] = useState(hasOpenChat)
  const [hadOpenChat, setHadOpenChat] = useState(hasOpenChat)
  if (hasOpenChat !== hadOpenChat) {
    setHadOpenChat(hasOpenChat)
    if (hasOpenChat) setIsOpen(true)
  }
  const hasUnread = useStore(({ unreadProjectChatIdsMap }) => id in unreadProjectChatIdsMap)
  const handleOpenChange = (isOpen: boolean, trigger?: "row"): void => {
    setIsOpen(isOpen)
    if (!trigger) return
    track(TrackingEventName.SIDEBAR_SECTION_TOGGLED, {
      section: "projects",
      is_folded: !isOpen,
      trigger: "project_row",
      project_id: id,
      product_surface: productType,
      metadata: SIDEBAR_EVENT_METADATA
    })
  }
  return (
    <SidebarRow
      label={name}
      href={null}
      leadingIcon={<SidebarRowLeadingIcon icon={isOpen ? IconFolderOpen : IconFolder} />}
      trailingItems={!isOpen && hasUnread && <ChatMark isWorking={false} isUnread />}
      expansion={{ isOpen, onOpenChange: handleOpenChange }}
    >
      <SidebarSubRowsMotion isOpen={isOpen}>
        <ProjectChats projectId={id} />
      </SidebarSubRowsMotion>
    </SidebarRow>
  )
}

function ProjectChats({ projectId }: { readonly projectId: string }) {
  const { data } = useQuery(
    procedureUtils.project.byId.queryOptions({ id: projectId }, { staleTime: listStaleTimeMs }),
    queryClient
  )
  const chats = Object.values(data?.chats ?? {}).toSorted(
    (a, b) => b.updatedAt.getTime() - a.updatedAt.getTime()
  )
  return (
    <SivoSidebar.Menu>
      {chats.map((chat) => (
        <ChatRow key={chat.id} chat={{ ...toListChat(chat), projectId }} isSubRow />
      ))}
    </SivoSidebar.Menu>
  )
}

/** The project of the chat that the page shows, as soon as the page knows it. */
function useOpenChatProjectId(): string | null {
  const chatId = useAppNavigationSelector(({ pathname }) => getUrlChatIdFromPathname(pathname))
  const { data } = useQuery(
    procedureUtils.chat.byId.queryOptions({ id: chatId ?? "" }, { enabled: false }),
    queryClient
  )
  return data?.projectId ?? null
}
