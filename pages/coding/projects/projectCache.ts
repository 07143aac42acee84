import type { InfiniteData, QueryClient } from "@tanstack/react-query"
import type { FoldersMissing, Project } from "#shared/service/code/projects.ts"
import { codeTrpcKeys } from "../../service/code-procedures/index.ts"
import {
  getQueryClient,
  setEntry,
  type EntryUpdater,
  type QueryClientOwner
} from "../session-records/index.ts"

/** Asks for the first page, and says of a page that none follows. */
export const INITIAL_PROJECTS_CURSOR = null

interface ProjectListPage {
  readonly items: Project[]
  readonly nextCursor: string | null
  readonly foldersMissing?: FoldersMissing | undefined
}
/** Those of this machine first. */
export type ProjectList = InfiniteData<ProjectListPage, string | null>

/** All projects are one list. */
export const PROJECTS_INPUT = {}
export const projectListKey = codeTrpcKeys.projects.list.infiniteQueryKey(PROJECTS_INPUT)

export function setProjectInCache(queryClient: QueryClient, project: Project): void {
  setDetail(queryClient, project.id, project)
  changeItems(queryClient, (items) =>
    items.map((item) => (item.id === project.id ? project : item))
  )
}

/** An update that gives nothing forgets the project's own entry, and leaves it in the list as it was. */
export function updateProjectInCache(
  queryClient: QueryClient,
  projectId: string,
  update: (project: Project | undefined) => Project | undefined
): void {
  setDetail(queryClient, projectId, update(getDetail(queryClient, projectId)))
  changeItems(queryClient, (items) =>
    items.map((item) => (item.id === projectId ? (update(item) ?? item) : item))
  )
}

export function addProjectToCache(queryClient: QueryClient, project: Project): void {
  setDetail(queryClient, project.id, project)
  if (!getList(queryClient)) {
    beginList(queryClient, project)
    return
  }
  changeItems(queryClient, (items, index) => {
    const others = items.filter(({ id }) => id !== project.id)
    return index === 0 ? [project, ...others] : others
  })
}

/**
 * Nobody knows yet what else there is. As old as can be, the list is read as soon as somebody shows it, and
 * `useListProjects` does not call it whole.
 */
function beginList(queryClient: QueryClient, project: Project): void {
  const list: ProjectList = {
    pages: [{ items: [project], nextCursor: INITIAL_PROJECTS_CURSOR }],
    pageParams: [INITIAL_PROJECTS_CURSOR]
  }
  queryClient.setQueryData(projectListKey, list, { updatedAt: NEVER_READ })
  void queryClient.invalidateQueries({ queryKey: projectListKey, exact: true })
}

const NEVER_READ = 0

/** False for a list that only has what was added on this page. */
export const isProjectListRead = (dataUpdatedAt: number): boolean => dataUpdatedAt !== NEVER_READ

/** Puts the service's project where the one stood that this page had made up for it. */
export function replaceProjectInCache(
  queryClient: QueryClient,
  optimisticId: string,
  project: Project
): void {
  setDetail(queryClient, optimisticId, undefined)
  setDetail(queryClient, project.id, project)
  const isListed = getList(queryClient)?.pages.some(({ items }) =>
    items.some(({ id }) => id === optimisticId)
  )
  if (!isListed) return
  changeItems(queryClient, (items) =>
    items.flatMap((item) => {
      if (item.id === optimisticId) return project
      return item.id === project.id ? [] : item
    })
  )
}

export function removeProjectFromCache(queryClient: QueryClient, projectId: string): void {
  setDetail(queryClient, projectId, undefined)
  changeItems(queryClient, (items) => items.filter(({ id }) => id !== projectId))
}

export function findProjectInCache(
  clientOrUtils: QueryClientOwner,
  projectId: string
): Project | undefined {
  const queryClient = getQueryClient(clientOrUtils)
  const listed = getList(queryClient)?.pages.flatMap(({ items }) => items)
  return getDetail(queryClient, projectId) ?? listed?.find(({ id }) => id === projectId)
}

const getList = (queryClient: QueryClient): ProjectList | undefined =>
  queryClient.getQueryData(projectListKey)

const detailKey = (id: string) => codeTrpcKeys.projects.byId.queryKey({ id })

const getDetail = (queryClient: QueryClient, id: string): Project | undefined =>
  queryClient.getQueryData(detailKey(id))

const setDetail = (queryClient: QueryClient, id: string, project: EntryUpdater<Project>): void =>
  setEntry(queryClient, detailKey(id), project)

/** A list that nobody has read stays unread. */
function changeItems(
  queryClient: QueryClient,
  change: (items: readonly Project[], pageIndex: number) => Project[]
): void {
  if (!getList(queryClient)) return
  setEntry<ProjectList>(
    queryClient,
    projectListKey,
    (list) =>
      list && {
        ...list,
        pages: list.pages.map((page, index) => ({ ...page, items: change(page.items, index) }))
      }
  )
}
