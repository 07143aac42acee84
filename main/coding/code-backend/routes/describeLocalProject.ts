import type { Project } from "#shared/service/code/projects.ts"
import { freshOnly } from "../../../service/code-cloud-cache/index.ts"
import { askCloud } from "../cloud-projects/CloudProjects.ts"
import { withBackings } from "../cloud-projects/listWithLocalProjects.ts"
import type { CodeRequestContext } from "../contract/CodeRequestContext.ts"
import type { CodeProcedureClient } from "../contract/createCodeTrpcClient.ts"
import type { OwnedLocalProject } from "../local/LocalBackend.ts"
import type { LocalCode } from "../local/LocalCode.ts"

type CloudProjects = CodeProcedureClient["projects"]

/** A project of this machine as pages have it, with the one in the cloud behind it. */
export async function describeLocalProject(
  cloudProjects: CloudProjects,
  ctx: CodeRequestContext,
  localCode: LocalCode,
  project: OwnedLocalProject,
  load = loadFrom(cloudProjects, ctx, Promise.resolve())
): Promise<Project> {
  const { localProjects } = localCode
  const local = { projects: [project], localProjects, owner: await localCode.owner() }
  const [shown] = await withBackings(local, load, ctx.signal)
  return shown!
}

/** Reads projects by the cloud's own ids, for a page that has something to show once `others` settle. */
export const loadFrom =
  (cloudProjects: CloudProjects, ctx: CodeRequestContext, others: Promise<unknown>) =>
  (id: string): Promise<Project> =>
    askCloud({ ...ctx, others }, (options) => cloudProjects.byId.query({ id }, options))

/** The same as they are now, for whoever would write over something else. */
export const loadFresh =
  (cloudProjects: CloudProjects, ctx: CodeRequestContext) =>
  (id: string): Promise<Project> =>
    askCloud(ctx, ({ context, ...options }) =>
      cloudProjects.byId.query({ id }, { ...options, context: { ...context, ...freshOnly } })
    )
