import type { CloudProject, Project } from "#shared/service/code/projects.ts"
import { freshOnly } from "../../../service/code-cloud-cache/index.ts"
import { cloudErrorToProcedureError } from "../contract/cloudCalls.ts"
import type { CodeRequestContext } from "../contract/CodeRequestContext.ts"
import type { CodeProcedureClient } from "../contract/createCodeTrpcClient.ts"
import { cloudCallOptions } from "../contract/implementRoute.ts"

/** The cloud's procedures for projects, by the cloud's own ids. */
export type CloudProjects = Pick<CodeProcedureClient["projects"], "list" | "create" | "delete">

/** On whose behalf the cloud is asked. With a signal, the call ends with the page's request. */
export type CloudRequest = Pick<CodeRequestContext, "forwardedHeaders"> &
  Partial<Pick<CodeRequestContext, "signal">> & {
    /** A query waits for a silent cloud only until these settle. */
    readonly others?: Promise<unknown>
  }

export interface ProjectsPage {
  readonly items: Project[]
  readonly nextCursor: string | null
}

const PAGE_SIZE = 100

/** Fails in the words that pages know. */
export async function askCloud<Answer>(
  request: CloudRequest,
  ask: (options: ReturnType<typeof cloudCallOptions>) => Promise<Answer>
): Promise<Answer> {
  try {
    const { signal, others } = request
    return await ask({ ...cloudCallOptions(request, others), ...(signal && { signal }) })
  } catch (error) {
    throw cloudErrorToProcedureError(error)
  }
}

/** As they are now: an answer from before lacks what has been made since. */
export async function listCloudProjects(
  cloudProjects: CloudProjects,
  request: CloudRequest
): Promise<readonly CloudProject[]> {
  const projects: Project[] = []
  const read = new Set<string | null>()
  let cursor: string | null = null
  do {
    read.add(cursor)
    const input = { limit: PAGE_SIZE, cursor }
    const page: ProjectsPage = await askCloud(request, ({ context, ...options }) =>
      cloudProjects.list.query(input, { ...options, context: { ...context, ...freshOnly } })
    )
    projects.push(...page.items)
    cursor = page.nextCursor
    // Pages that name each other as the next one would never end.
  } while (cursor !== null && !read.has(cursor))
  return projects.flatMap((project) => cloudProjectOf(project) ?? [])
}

export const listPage = (
  cloudProjects: CloudProjects,
  request: CloudRequest,
  page: { readonly limit?: number; readonly cursor?: string | null | undefined }
): Promise<ProjectsPage> => askCloud(request, (options) => cloudProjects.list.query(page, options))

/** The cloud knows no projects of machines. */
export const cloudProjectOf = (project: Project): CloudProject | null =>
  project.kind === "cloud" ? project : null
