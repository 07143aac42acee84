import type { QueryClient } from "@tanstack/react-query"
import type { ProjectChat, ProjectWithChats } from "#shared/service/project.ts"
import { procedureUtils } from "../../../service/query/index.ts"

/** Changes a chat wherever the page has a copy of its project. */
export function updateProjectChatCache(
  queryClient: QueryClient,
  projectId: string | null | undefined,
  chatId: string,
  change: (chat: ProjectChat) => ProjectChat
): void {
  if (!projectId) return
  queryClient.setQueriesData<ProjectWithChats>(
    { queryKey: procedureUtils.project.byId.queryKey({ id: projectId }) },
    (project) => {
      const chat = project?.chats[chatId]
      return project && chat
        ? { ...project, chats: { ...project.chats, [chatId]: change(chat) } }
        : project
    }
  )
}
