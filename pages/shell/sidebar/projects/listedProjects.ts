/*
 * Decides which projects a part of the sidebar lists. For shared and archived chats it loads the
 * chats of each known project and keeps those that have some; "expiring" lists none, and other
 * modes pass the projects through unchanged.
 */
import { useQueries } from "@tanstack/react-query"
import type { Project, ProjectWithChats } from "#shared/service/project.ts"
import {
  getProjectChatsQueryInput,
  isOptimisticProjectId,
  type SidePanelChatMode
} from "../../../parts/chat-lists/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { listStaleTimeMs } from "../chats/useChatsList.ts"

interface ProjectChatsQuery {
  readonly data: Pick<ProjectWithChats, "chats"> | undefined
  readonly isError: boolean
}

/** Those that have chats. Where nobody could find out, the project stays. */
export const getProjectsListedForTheirChats = <Listed extends Pick<Project, "id">>(
  projects: readonly (readonly [project: Listed, chats: ProjectChatsQuery])[]
): Listed[] =>
  projects
    .filter(([, { data, isError }]) => (data ? Object.keys(data.chats).length > 0 : isError))
    .map(([project]) => project)

/** The projects that a part of the sidebar shows. Shared and archived chats bring theirs along. */
export function useListedProjects(
  projects: readonly Project[],
  sidePanelChatMode: SidePanelChatMode
): readonly Project[] {
  const isForChats = sidePanelChatMode === "shared" || sidePanelChatMode === "archived"
  // Projects with an optimistic id are not asked about. In other modes the list is empty, so the
  // hook below still runs but sends nothing.
  const asked = isForChats ? projects.filter(({ id }) => !isOptimisticProjectId(id)) : []
  const queries = useQueries(
    {
      queries: asked.map(({ id }) =>
        procedureUtils.project.byId.queryOptions(getProjectChatsQueryInput(id, sidePanelChatMode), {
          staleTime: listStaleTimeMs
        })
      )
    },
    queryClient
  )
  // The returns wait until here because hooks must run in each render.
  if (sidePanelChatMode === "expiring") return []
  if (!isForChats) return projects
  // Results come in the order of the queries, so the index pairs them. A project still loading has
  // neither data nor error and stays out for now.
  return getProjectsListedForTheirChats(
    asked.map((project, index) => [project, queries[index]!] as const)
  )
}
