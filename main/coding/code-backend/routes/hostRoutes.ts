/*
 * Tells pages which machines can run sessions and what this one can do for a project or session.
 * Both routes first look up the project in the local runtime and derive this machine's capability
 * from it. The list then adds the cloud's hosts, while the capabilities also depend on where the
 * session lives.
 */
import type { CodeContract } from "#shared/service/code/routes/codeContract.ts"
import {
  isRepository,
  LOCAL_HOST_KIND,
  localCapabilities,
  localOnlyProjectHosts
} from "../cloud-projects/projectHosts.ts"
import type { CodeImplementation } from "../contract/implementCodeContract.ts"
import { localCodeInTime } from "../contract/localCodeInTime.ts"
import { findLocalProject, isLocalOnlyProject } from "./localProjects.ts"
import { logPartialSourceFailure } from "./readSessionSources.ts"
import type { SessionSources } from "./sessionSources.ts"

/** Agents work in the cloud. */
const thisMachine = { kind: LOCAL_HOST_KIND, supportsAgents: false }

/** The machines that sessions run on: this one, and the cloud's. */
export const createHostRoutes = (
  sources: SessionSources
): CodeImplementation<CodeContract["hosts"]> => ({
  async list({ callCloud, ctx, input: { projectId } }) {
    const localCode = await localCodeInTime(ctx)
    const project =
      projectId === undefined ? undefined : await findLocalProject(localCode, projectId)
    const capability = await localCapabilities(ctx, projectId, project)
    // This machine has no place in the list, so the cloud's answer is passed on whole, and so is
    // its failure.
    if (capability === "unavailable") return callCloud()
    // The resolved promise tells the cloud call that there is already something to show, namely
    // this machine.
    const answer =
      localCode && project && isLocalOnlyProject(project)
        ? await localOnlyProjectHosts(
            localCode,
            project,
            () => callCloud({}, Promise.resolve()),
            ctx.signal
          )
        : await callCloud(undefined, Promise.resolve()).catch((error: unknown) => {
            // A cloud that fails costs only its own hosts: the page still gets this machine.
            logPartialSourceFailure("hosts.list", "cloud", error)
            return { currentHostKind: LOCAL_HOST_KIND, hosts: [] }
          })
    // A local host in the answer is dropped first, so this machine appears once and at the top.
    const others = answer.hosts.filter(({ kind }) => kind !== LOCAL_HOST_KIND)
    return { ...answer, hosts: [thisMachine, ...others] }
  },

  async capabilities({ ctx, input: { projectId, sessionId } }) {
    // Without a project there is nothing to look up, so the runtime is not waited for.
    const localCode = projectId === undefined ? null : await localCodeInTime(ctx)
    const project =
      projectId === undefined ? undefined : await findLocalProject(localCode, projectId)
    const local = await localCapabilities(ctx, projectId, project)
    // Without a session the question is about this machine itself. With one, it must also live
    // here.
    const isHere =
      local !== "unavailable" &&
      (sessionId === undefined || (await sources.target(ctx, sessionId)).type === "local")
    // Worktrees need git, so a known project that turns out to be no repository is offered a
    // folder copy.
    const isPlainFolder =
      local === "worktree" && localCode && project && !(await isRepository(localCode, project))
    return {
      local: isPlainFolder ? "folder" : local,
      supportsMcpServerApps: isHere,
      supportsAnnotations: isHere && (await ctx.localCodeProvider.supportsAnnotations())
    }
  }
})
