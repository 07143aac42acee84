import { TRPCError } from "@trpc/server"
import { getHTTPStatusCodeFromError } from "@trpc/server/http"
import type { NewRepository } from "#shared/service/code/projects.ts"
import { projectContainsRepo } from "#shared/service/code/repositories/normalizeRepoUrl.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import { toProcedureError } from "../errors/toProcedureError.ts"
import {
  askCloud,
  listCloudProjects,
  type CloudProjects,
  type CloudRequest
} from "./CloudProjects.ts"
import { unansweredProjects } from "./unansweredProjects.ts"

interface NewProject {
  readonly name: string
  readonly instructions?: string | undefined
  readonly repositories: readonly NewRepository[]
}

const logger = getLogger("code-backend")

/** Makes a project in the cloud and records it on this machine: both or neither, and once. */
export async function createRecordedProject<Recorded>(
  cloudProjects: CloudProjects,
  request: CloudRequest,
  {
    key,
    project,
    record
  }: {
    /** Of the account and of what the project is for. */
    readonly key: string
    readonly project: NewProject
    readonly record: (cloudProjectId: string) => Promise<Recorded>
  }
): Promise<{ readonly cloudProjectId: string; readonly recorded: Recorded }> {
  const alike = await findAlike(cloudProjects, request, project)
  const before = unansweredProjects.get(key) ?? alike
  const lost = alike.find((id) => !before.includes(id))
  if (lost !== undefined) {
    // Should this fail, the next try finds it again.
    const recorded = await record(lost)
    unansweredProjects.delete(key)
    return { cloudProjectId: lost, recorded }
  }
  unansweredProjects.set(key, before)
  const cloudProjectId = await askCloud(request, async (options) => {
    const input = { ...project, repositories: [...project.repositories] }
    return (await cloudProjects.create.mutate(input, options)).id
  }).catch((error: unknown) => {
    if (isRefusal(error)) unansweredProjects.delete(key)
    throw error
  })
  const recorded = await record(cloudProjectId).catch((error: unknown) =>
    rollBackCloudProject(cloudProjects, request, cloudProjectId, error, () =>
      unansweredProjects.delete(key)
    )
  )
  unansweredProjects.delete(key)
  return { cloudProjectId, recorded }
}

/**
 * Takes back a cloud project that this machine could not record. Fails with the reason for that. One that
 * stays is found by the next try.
 */
export async function rollBackCloudProject(
  cloudProjects: CloudProjects,
  request: CloudRequest,
  projectId: string,
  error: unknown,
  onDeleted: () => void
): Promise<never> {
  try {
    await askCloud(request, (options) => cloudProjects.delete.mutate({ id: projectId }, options))
    onDeleted()
  } catch (cause) {
    logger.warn(
      "Failed to roll back cloud project after local backing failure; cloud project may be orphaned",
      { projectId, error: cause }
    )
    throw new TRPCError({
      code: "INTERNAL_SERVER_ERROR",
      message:
        "The cloud project was created, but backing the local project with it and rollback cleanup both failed. The project may need manual cleanup.",
      cause
    })
  }
  throw toProcedureError(error) ?? error
}

/** The cloud has answered, and made nothing. */
const isRefusal = (error: unknown): boolean =>
  error instanceof TRPCError && getHTTPStatusCodeFromError(error) < 500

/** Ids of cloud projects with this name and just these repositories. */
async function findAlike(
  cloudProjects: CloudProjects,
  request: CloudRequest,
  { name, repositories }: NewProject
): Promise<readonly string[]> {
  const projects = await listCloudProjects(cloudProjects, request)
  return projects
    .filter(
      (project) =>
        project.name === name.trim() &&
        project.repositories.length === repositories.length &&
        repositories.every(({ repoUrl }) => projectContainsRepo(project, repoUrl))
    )
    .map(({ id }) => id)
}
