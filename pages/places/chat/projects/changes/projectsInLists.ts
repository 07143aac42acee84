import type { Project, ProjectWithChats } from "#shared/service/project.ts"
import {
  editQueries,
  getQueryInput,
  type QueriesSnapshot
} from "../../../../parts/chat-lists/index.ts"
import { procedureUtils, queryClient } from "../../../../service/query/index.ts"

const lists = procedureUtils.project.list.pathKey()

export type ProjectList = readonly Project[]

/** Changes the page's lists of projects. Each holds those of one product, or all. */
export const editProjectLists = (change: (projects: ProjectList) => ProjectList): QueriesSnapshot =>
  editQueries<ProjectList>(queryClient, lists, change)

/** Puts a new project on top of the lists that it belongs in. */
export const addToProjectLists = (project: Project): QueriesSnapshot =>
  editQueries<ProjectList>(queryClient, lists, (projects, queryKey) => {
    const { productType = project.productType } = getQueryInput(queryKey)
    return productType === project.productType ? [project, ...projects] : projects
  })

/** Changes a project wherever the page has a copy of it. */
export const editProject = (id: string, change: Partial<Project>): QueriesSnapshot => [
  ...editProjectLists((projects) =>
    projects.map((project) => (project.id === id ? { ...project, ...change } : project))
  ),
  ...editQueries<ProjectWithChats>(
    queryClient,
    procedureUtils.project.byId.queryKey({ id }),
    (project) => ({ ...project, ...change })
  )
]

/** Answers that are on their way would bring the old state back. */
export const stopReadingProjects = (id: string): Promise<unknown> =>
  Promise.all([
    queryClient.cancelQueries({ queryKey: lists }),
    queryClient.cancelQueries({ queryKey: procedureUtils.project.byId.queryKey({ id }) })
  ])
