/*
 * Loads a project together with its chats and hands them to the shared chat rows, the latest
 * change on top. The mode goes into the query input.
 */
import { useQuery } from "@tanstack/react-query"
import { useMemo } from "react"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  getProjectChatsQueryInput,
  toListChat,
  type SidePanelChatMode
} from "../../../parts/chat-lists/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { ChatRows } from "../chats/ChatRows.tsx"
import { listStaleTimeMs } from "../chats/useChatsList.ts"

export interface ProjectChatsProps {
  readonly projectId: string
  readonly sidePanelChatMode: SidePanelChatMode
}

/** The rows below a project. */
export function ProjectChats({ projectId, sidePanelChatMode }: ProjectChatsProps) {
  const t = useTranslations("Projects")
  const { data: project } = useQuery(
    procedureUtils.project.byId.queryOptions(
      getProjectChatsQueryInput(projectId, sidePanelChatMode),
      { staleTime: listStaleTimeMs }
    ),
    queryClient
  )
  // The chats come as a record keyed by id, so their order is made here: one updated at 12:00
  // stands above one updated at 11:00. Each row is given the project's id from the props.
  const chats = useMemo(
    () =>
      Object.values(project?.chats ?? {})
        .toSorted((a, b) => b.updatedAt.getTime() - a.updatedAt.getTime())
        .map((chat) => Object.assign(toListChat(chat), { projectId })),
    [project, projectId]
  )
  // Without project data it is not known whether there are chats, so this text waits for an answer
  // and an empty set of rows stands in until then.
  if (project && chats.length === 0) {
    return <p className="py-1.25 ps-7 text-ui-sm text-subtle">{t("no_chats")}</p>
  }
  return <ChatRows isSubRow chats={chats} />
}
