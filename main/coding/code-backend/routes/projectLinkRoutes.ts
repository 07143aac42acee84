/*
 * Serves the routes that tie folders of this machine to projects. Each handler first gets the
 * local backend through `requireLocalCode`, so without one it refuses before anything is changed.
 * Resolving, linking and unlinking need that backend alone, while the picker, the creation of a
 * cloud project and the answer to changed folders also get the cloud's project client.
 */
import type { CodeContract } from "#shared/service/code/routes/codeContract.ts"
import { createCloudProjectForFolder } from "../cloud-projects/ensureCloudProject.ts"
import { loadLinkPicker } from "../cloud-projects/localProjectCandidates.ts"
import type { CodeProcedureClient } from "../contract/createCodeTrpcClient.ts"
import type { CodeImplementation } from "../contract/implementCodeContract.ts"
import { describeLocalProject } from "./describeLocalProject.ts"
import { requireLocalCode } from "./requireLocalCode.ts"

/** Folders of this machine and the projects they belong to. */
export function createProjectLinkRoutes(
  cloudProjects: CodeProcedureClient["projects"]
): CodeImplementation<CodeContract["projectLinks"]> {
  return {
    resolveRoot: async ({ ctx, input }) =>
      (await requireLocalCode(ctx)).projectLinks.resolveRoot(input),
    pickerLoad: async ({ ctx, input }) =>
      loadLinkPicker(cloudProjects, ctx, await requireLocalCode(ctx), input),
    link: async ({ ctx, input }) => (await requireLocalCode(ctx)).projectLinks.link(input),
    unlink: async ({ ctx, input }) => (await requireLocalCode(ctx)).projectLinks.unlink(input),
    createCloudProject: async ({ ctx, input }) =>
      createCloudProjectForFolder(cloudProjects, ctx, await requireLocalCode(ctx), input),
    async setFolders({ ctx, input: { projectId, rootPaths } }) {
      const localCode = await requireLocalCode(ctx)
      // The answer is described from what `setRoots` returns, not from a project read before the
      // change.
      const project = await localCode.localProjects.setRoots(projectId, rootPaths)
      return describeLocalProject(cloudProjects, ctx, localCode, project)
    }
  }
}
