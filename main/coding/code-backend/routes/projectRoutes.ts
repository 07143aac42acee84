/*
 * Answers the project routes from two sources, the local backend and the cloud. For a single
 * project, `findHere` decides: one found on this machine is handled here and described with cloud
 * data, and any other goes to the cloud by way of `unlessLocalIsAway`. The list asks both sides at
 * once and merges them, and it survives a failed read of the local projects.
 */
import type { Project } from "#shared/service/code/projects.ts"
import type { CodeContract } from "#shared/service/code/routes/codeContract.ts"
import { nobodyElse } from "../../../service/code-cloud-cache/index.ts"
import { askCloud } from "../cloud-projects/CloudProjects.ts"
import { requireBackingCloudProjectId } from "../cloud-projects/ensureCloudProject.ts"
import { listWithLocalProjects } from "../cloud-projects/listWithLocalProjects.ts"
import type { CodeRequestContext } from "../contract/CodeRequestContext.ts"
import type { CodeProcedureClient } from "../contract/createCodeTrpcClient.ts"
import type { CodeImplementation } from "../contract/implementCodeContract.ts"
import { localCodeInTime, whyLocalIsMissing } from "../contract/localCodeInTime.ts"
import type { OwnedLocalProject } from "../local/LocalBackend.ts"
import type { LocalCode } from "../local/LocalCode.ts"
import { localProjectById } from "../local/projects/ownedLocalProject.ts"
import { describeLocalProject, loadFresh, loadFrom } from "./describeLocalProject.ts"
import type { LocalAnswers } from "./LocalAnswers.ts"
import { logPartialSourceFailure } from "./readSessionSources.ts"
import { requireFolder } from "./requireFolder.ts"
import { requireLocalCode } from "./requireLocalCode.ts"
import { unlessLocalIsAway } from "./unlessLocalIsAway.ts"

/** Projects of this machine and of the cloud. Those that belong together show as one. */
export function createProjectRoutes(
  cloudProjects: CodeProcedureClient["projects"],
  localAnswers: LocalAnswers
): CodeImplementation<CodeContract["projects"]> {
  return {
    async list({ callCloud, ctx, input }) {
      const localCode = await localCodeInTime(ctx)
      if (!localCode) {
        const page = await callCloud(undefined, nobodyElse())
        // Only the first page tells why folders are missing. A request with a cursor skips the
        // question.
        const foldersMissing = input.cursor ? undefined : await whyLocalIsMissing(ctx)
        return foldersMissing ? { ...page, foldersMissing } : page
      }
      const { localProjects } = localCode
      // Handed to the cloud calls as `others`. It resolves once at least one local project has
      // been read for the first page, and stays pending when the list is empty, fails or is asked
      // for with a cursor.
      const hasProjects = Promise.withResolvers<void>()
      let areFoldersMissing = false
      const listHere = async (): Promise<readonly OwnedLocalProject[]> => {
        try {
          const projects = await localAnswers.projectsOf(localCode).localProjects.list()
          // They stand on the first page alone.
          if (projects.length > 0 && !input.cursor) hasProjects.resolve()
          return projects
        } catch (error) {
          logPartialSourceFailure("projects.list", "local", error)
          // A failed read costs the folders and not the page: the empty list goes on to the merge,
          // and the first page is marked below.
          areFoldersMissing = !input.cursor
          return []
        }
      }
      const others = hasProjects.promise
      // `allSettled` turns a failed cloud call into a value, so it doesn't reject the outer
      // `Promise.all` and `listWithLocalProjects` gets to see the failure beside the local
      // projects.
      const [[cloud], projects, owner] = await Promise.all([
        Promise.allSettled([callCloud(undefined, others)]),
        listHere(),
        localCode.owner()
      ])
      const local = { projects, localProjects, owner }
      const load = loadFrom(cloudProjects, ctx, others)
      const page = await listWithLocalProjects(cloud, local, !input.cursor, load, ctx.signal)
      return areFoldersMissing ? { ...page, foldersMissing: "coming" } : page
    },

    async byId({ callCloud, ctx, input: { id, isFresh } }) {
      const here = await findHere(ctx, id)
      // A fresh read of a project that isn't here goes through this loader and not through
      // `callCloud`.
      const load = isFresh ? loadFresh(cloudProjects, ctx) : undefined
      return here
        ? describeLocalProject(cloudProjects, ctx, here.localCode, here.project, load)
        : unlessLocalIsAway(ctx, () => (load ? load(id) : callCloud()))
    },

    getSystemDefault: ({ callCloud }) => callCloud(undefined, nobodyElse()),
    create: ({ callCloud }) => callCloud(),

    async createLocal({ ctx, input }) {
      // Checked before the backend is asked for, so a bad path is refused without starting one.
      await requireFolder(input.rootPath)
      const localCode = await requireLocalCode(ctx)
      const project = await localCode.localProjects.create(input.rootPath, input.name)
      return describeLocalProject(cloudProjects, ctx, localCode, project)
    },

    async update({ callCloud, ctx, input }) {
      const here = await findHere(ctx, input.id)
      if (!here) return unlessLocalIsAway(ctx, () => callCloud())
      const { localCode, project } = here
      // The name is changed on this machine and the rest in the cloud. The id is taken out because
      // the cloud project has its own. With only `name` given, `cloudChanges` holds no change, so
      // a project without a cloud project can still be renamed.
      const { id: _, name, ...cloudChanges } = input
      // First what may be refused.
      let load: ((id: string) => Promise<Project>) | undefined
      if (Object.values(cloudChanges).some((change) => change !== undefined)) {
        const id = requireBackingCloudProjectId(project)
        // Must stay ahead of the rename: when the cloud call throws, the local name is still the
        // old one.
        const changed = await askCloud({ forwardedHeaders: ctx.forwardedHeaders }, (options) =>
          cloudProjects.update.mutate({ ...cloudChanges, id }, options)
        )
        // Asked once more, a slow cloud would leave us with what it said before.
        load = async () => changed
      }
      const current =
        name === undefined ? project : await localCode.localProjects.rename(project.id, name)
      return describeLocalProject(cloudProjects, ctx, localCode, current, load)
    },

    async delete({ callCloud, ctx, input }) {
      const here = await findHere(ctx, input.id)
      // A project found here is removed here alone, and `callCloud` is not reached.
      if (here) return here.localCode.localProjects.remove(here.project.id)
      return unlessLocalIsAway(ctx, () => callCloud())
    }
  }
}

/**
 * Null both when the local backend isn't there in time and when it has no such project. Callers
 * can't tell the two apart from this answer, so they go on through `unlessLocalIsAway`. A failing
 * list rejects here and is not taken for a missing project.
 */
async function findHere(
  ctx: CodeRequestContext,
  id: string
): Promise<{ readonly localCode: LocalCode; readonly project: OwnedLocalProject } | null> {
  const localCode = await localCodeInTime(ctx)
  const project = localCode && localProjectById(await localCode.localProjects.list(), id)
  return project ? { localCode, project } : null
}
