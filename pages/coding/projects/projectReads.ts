import { useInfiniteQuery, useQuery } from "@tanstack/react-query"
import type { FoldersMissing, Project } from "#shared/service/code/projects.ts"
import { useCodeTRPC } from "../../service/code-procedures/index.ts"
import { queryClient } from "../../service/query/index.ts"
import {
  INITIAL_PROJECTS_CURSOR,
  isProjectListRead,
  PROJECTS_INPUT,
  type ProjectList
} from "./projectCache.ts"

interface ProjectReadOptions {
  readonly enabled?: boolean
}

/** Where sessions without a project are listed. */
export function useGetSystemDefaultProject({ enabled = true }: ProjectReadOptions = {}) {
  const { projects } = useCodeTRPC()
  const query = useQuery({ ...projects.getSystemDefault.queryOptions(), enabled }, queryClient)
  return { ...query, data: enabled ? query.data : undefined }
}

/** All projects, those of this machine first, page by page. */
export function useListProjects({ enabled = true }: ProjectReadOptions = {}) {
  const { projects } = useCodeTRPC()
  const query = useInfiniteQuery(
    {
      ...projects.list.infiniteQueryOptions(PROJECTS_INPUT, {
        getNextPageParam: ({ nextCursor }) =>
          nextCursor === INITIAL_PROJECTS_CURSOR ? undefined : nextCursor
      }),
      enabled,
      select: selectProjects
    },
    queryClient
  )
  return {
    ...query,
    data: query.data?.projects,
    /** Why those of this machine are not among them. */
    foldersMissing: query.data?.foldersMissing,
    /** False while only projects that were added on this page are known. */
    isRead: query.data !== undefined && isProjectListRead(query.dataUpdatedAt)
  }
}

interface SelectedProjects {
  readonly projects: readonly Project[]
  readonly foldersMissing: FoldersMissing | undefined
}

/** A project that came in between two reads stands on two pages. */
const selectProjects = ({ pages }: ProjectList): SelectedProjects => ({
  projects: [
    ...new Map(pages.flatMap(({ items }) => items.map((item) => [item.id, item] as const))).values()
  ],
  foldersMissing: pages[0]?.foldersMissing
})
