import type { Project } from "#shared/service/code/projects.ts"
import { askCloud } from "../cloud-projects/CloudProjects.ts"
import { withBackings } from "../cloud-projects/listWithLocalProjects.ts"
import type { CodeRequestContext } from "../contract/CodeRequestContext.ts"
import type { CodeProcedureClient } from "../contract/createCodeTrpcClient.ts"
import type { OwnedLocalProject } from "../local/LocalBackend.ts"
import type { LocalCode } from "./LocalCode.ts"

type CloudProjects = CodeProcedureClient["projects"]

/** A project of this machine as pages have it, with the one in the cloud behind it. */
export async function describeLocalProject(
  cloudProjects: CloudProjects,
  ctx: CodeRequestContext,
  localCode: LocalCode,
  project: OwnedLocalProject
): Promise<Project> {
  const { localProjects } = localCode
  const local = { projects: [project], localProjects, owner: await localCode.owner() }
  const [shown] = await withBackings(
    local,
    loadFrom(cloudProjects, ctx, Promise.resolve()),
    ctx.signal
  )
  return shown!
}

/** Reads projects by the cloud's own ids, for a page that has something to show once `others` settle. */
export const loadFrom =
  (cloudProjects: CloudProjects, ctx: CodeRequestContext, others: Promise<unknown>) =>
  (id: string): Promise<Project> =>
    askCloud({ ...ctx, others }, (options) => cloudProjects.byId.query({ id }, options))
