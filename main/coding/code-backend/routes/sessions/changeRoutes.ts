/*
 * Handles what creates, changes or deletes a whole session. Existing sessions are routed by
 * `sources.target`, and new ones by the host kind of the input. Routes that answer with a session
 * are wrapped in `remembering`, so its location is known to later calls without a lookup. Deleting
 * a cloud session drops that knowledge again, and deleting a local one hands the sources to the
 * cleanup.
 */
import type { sessionChangeRoutes } from "#shared/service/code/routes/sessionChanges.ts"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { requireBackingCloudProjectId } from "../../cloud-projects/ensureCloudProject.ts"
import type { CodeImplementation } from "../../contract/implementCodeContract.ts"
import { localCodeInTime } from "../../contract/localCodeInTime.ts"
import { deleteLocalSessions } from "../../local/retirement/deleteLocalSessions.ts"
import { findLocalProject } from "../localProjects.ts"
import { requireLocalCode } from "../requireLocalCode.ts"
import type { SessionModules } from "../SessionModules.ts"
import type { SessionSources } from "../sessionSources.ts"
import { unlessLocalIsAway } from "../unlessLocalIsAway.ts"
import { heldRoutes } from "./heldRoutes.ts"

/** What is done to a session as a whole. */
export function createSessionChangeRoutes(
  sources: SessionSources,
  modules: SessionModules
): CodeImplementation<typeof sessionChangeRoutes> {
  const { held, here, remembering } = heldRoutes(sources)

  /** The panels beside the session go along to its new folder. */
  async function withModules(session: CodeSession): Promise<CodeSession> {
    // A session without a folder leaves the modules as they are. The call is awaited, so the
    // answer goes out only after they have been told.
    if (session.cwd !== undefined) await modules.cwdChanged(session.id, session.cwd)
    return session
  }

  return {
    create: remembering(async ({ callCloud, ctx, input }) => {
      // There is no session to look up yet, so the input alone decides.
      if (input.hostKind === "local") {
        return (await requireLocalCode(ctx)).sessionRoutes.create(input)
      }
      const project = await findLocalProject(await localCodeInTime(ctx), input.projectId)
      // Called only for its refusal, and its result is not used: a session in the cloud needs a
      // project that the cloud has. If the local projects can't be read, `project` is undefined
      // and this check is passed over.
      if (project) requireBackingCloudProjectId(project)
      return unlessLocalIsAway(ctx, () => callCloud())
    }),
    update: remembering(held("update")),
    setPinned: remembering(held("setPinned")),
    setArchived: remembering(held("setArchived")),
    setSeen: remembering(held("setSeen")),
    moveToProject: remembering(async ({ callCloud, ctx, input }) => {
      const target = await sources.target(ctx, input.id)
      // An answer of the cloud skips `withModules`, so only local moves reach the panels.
      if (target.type === "cloud") return callCloud()
      return withModules(await target.localCode.moveToProject(input))
    }),
    relocate: remembering(async ({ callCloud, ctx, input }) => {
      const target = await sources.target(ctx, input.id)
      if (target.type === "cloud") return callCloud()
      return withModules(await target.localCode.relocate(input))
    }),
    listCheckouts: held("listCheckouts"),
    fork: remembering(here("fork", "Cloud session forking is not implemented yet")),
    compact: remembering(here("compact", "Cloud session compaction is not implemented yet")),
    summarizeConversation: remembering(
      here("summarizeConversation", "Cloud session summarizing is not implemented yet")
    ),
    cancel: remembering(held("cancel")),

    async delete({ callCloud, ctx, input }) {
      const { id } = input
      const target = await sources.target(ctx, id)
      if (target.type === "cloud") {
        await callCloud()
        // Forgotten only after the cloud has deleted it. If `callCloud` throws, the known location
        // stays and a second try needs no new lookup.
        sources.forget(id)
        return
      }
      // The deletion is passed as a callback, so `deleteLocalSessions` decides when it runs and
      // can deal with modules, attachments and sources around it. Calling `delete` directly would
      // pass all that by.
      await deleteLocalSessions(
        [id],
        "before_delete",
        () => target.localCode.delete(input),
        () => [id],
        { modules, attachments: ctx.attachments, sessionSources: sources }
      )
    }
  }
}
