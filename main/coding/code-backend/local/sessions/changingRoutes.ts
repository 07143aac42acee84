/*
 * Builds the routes that change a session as a whole. Most find the session, send one request to
 * its runtime and read the session again for the answer, while creation, archiving and deletion
 * are handed to their own classes. Where a change touches data held here, the catalogue entry is
 * invalidated or the attached session updated before the answer is built.
 */
import { findSession, readChangedSession } from "../findSession.ts"
import { requireProject } from "./requireProject.ts"
import type { Answer, Input, SessionsBackend } from "./SessionsBackend.ts"
import { toCheckout } from "./toCheckout.ts"

/** What is done to a session as a whole. */
export function makeChangingRoutes(backend: SessionsBackend) {
  const { attachedSessions, catalogue, creation, projects, retirement, sessionFor } = backend

  // For routes that name a project along with the session: requireProject runs before the caller
  // gets the session, so a rejection there stops the route before any change is requested.
  const findIn = async (id: string, projectId: string) => {
    const session = await findSession(backend, id)
    await requireProject(backend, session, projectId)
    return session
  }

  return {
    create: (input: Input<"create">): Answer<"create"> => creation.create(input),
    fork: (input: Input<"fork">): Answer<"fork"> => creation.fork(input),

    async update({ id, projectId, title }: Input<"update">): Answer<"update"> {
      const { connection, appServerSessionId: sessionId } = await findIn(id, projectId)
      await connection.request("session/rename", { sessionId, title })
      return readChangedSession(backend, id)
    },

    async setPinned({ id, pinned }: Input<"setPinned">): Answer<"setPinned"> {
      const { connection, appServerSessionId: sessionId } = await findSession(backend, id)
      await connection.request("session/pin", { sessionId, pinned })
      return readChangedSession(backend, id)
    },

    async setArchived({ id, projectId, archived }: Input<"setArchived">): Answer<"setArchived"> {
      await findIn(id, projectId)
      // requireIdle is left at false here, so archiving through this route also stops the
      // session's running programs.
      return retirement.setArchived(id, archived)
    },

    setSeen: ({ id, seen }: Input<"setSeen">): Answer<"setSeen"> =>
      retirement.updateSeenState(id, seen ? "session/markSeen" : "session/markUnseen"),

    async moveToProject({ id, projectId }: Input<"moveToProject">): Answer<"moveToProject"> {
      // The target is resolved before the session is looked up, so a project that can't be
      // resolved fails before anything is moved.
      const project = await projects.moveTarget(projectId)
      const { connection, appServerSessionId: sessionId } = await findSession(backend, id)
      await connection.request("session/moveToProject", { sessionId, project })
      // An attached session holds its own project id and has to be told; one that isn't attached
      // has nothing to update.
      attachedSessions.get(id)?.setProject(await projects.currentProjectId(projectId))
      return readChangedSession(backend, id)
    },

    async relocate({ id, projectId, cwd }: Input<"relocate">): Answer<"relocate"> {
      const { connection, appServerSessionId: sessionId } = await findIn(id, projectId)
      await connection.request("session/relocate", { sessionId, cwd })
      // The order matters: the old catalogue entry goes and the attached state is synced before
      // the session is looked up again, so that the answer is built from the state after the move.
      catalogue.invalidatePersistedSession(id)
      await attachedSessions.get(id)?.resync()
      const session = await findSession(backend, id)
      return sessionFor(session.state, session.projectId, session.codeSessionId)
    },

    async listCheckouts({ id, projectId }: Input<"listCheckouts">): Answer<"listCheckouts"> {
      const { cwd } = (await findIn(id, projectId)).state.session
      // Without a working folder there is no repository to ask about.
      if (!cwd) return { checkouts: [] }
      const { repositoryBranch, repositoryCwd, repositoryMappedCwd, worktrees } =
        await backend.worktrees.listWorktrees(cwd, true)
      // The main checkout comes first and is left out of the worktrees after it. With main at
      // /repo and worktrees /repo and /repo-a, the answer holds /repo once and then /repo-a.
      const main = repositoryMappedCwd ?? repositoryCwd
      return {
        checkouts: [
          ...(main ? [toCheckout({ cwd: main, branch: repositoryBranch }, cwd)] : []),
          ...worktrees
            .filter((worktree) => worktree.cwd !== main)
            .map((worktree) => toCheckout(worktree, cwd))
        ]
      }
    },

    async compact({ sessionId, instructions }: Input<"compact">): Answer<"compact"> {
      const session = await attachedSessions.require(sessionId, "compact")
      // Compacting can let the session go on under another runtime id, so the one from before is
      // kept. The Set drops repeats: if the id stays the same, it is invalidated once.
      const before = session.state.session.id
      await session.compact(instructions)
      for (const id of new Set([sessionId, before, session.state.session.id])) {
        catalogue.invalidatePersistedSession(id)
      }
      return sessionFor(session.state, session.projectId, session.codeSessionId)
    },

    async summarizeConversation({
      sessionId,
      entryId,
      scope
    }: Input<"summarizeConversation">): Answer<"summarizeConversation"> {
      const session = await attachedSessions.require(sessionId, "compact")
      // The last argument is built from session, scope and entry alone, so repeating the same
      // request gives the same string.
      await session.summarize(entryId, scope, `${sessionId}:${scope}:${entryId}`)
      catalogue.invalidatePersistedSession(sessionId)
      return sessionFor(session.state, session.projectId, session.codeSessionId)
    },

    async cancel({ id, projectId }: Input<"cancel">): Answer<"cancel"> {
      const found = await findIn(id, projectId)
      // Nothing attached and no turn claimed means there is nothing to interrupt, and the session
      // is answered as found without being opened. A stored status of "running" is enough to go on
      // and attach it.
      const isAtRest = !found.isAttached && !claimsRunningTurn(found)
      if (isAtRest) return sessionFor(found.state, found.projectId, found.codeSessionId)
      const session = await attachedSessions.require(id, "cancel")
      await session.interrupt()
      return sessionFor(session.state, session.projectId, session.codeSessionId)
    },

    async delete({ id, projectId }: Input<"delete">): Answer<"delete"> {
      // No idle check is made on this path, unlike deleteIfIdle: an attached session is closed
      // even during a turn.
      await retirement.deleteSession(await findIn(id, projectId))
    }
  }
}

/**
 * A "blocked" turn counts as running, since it waits in the middle of its work. It goes by the
 * recorded status alone, so it also answers for sessions that aren't attached.
 */
export const claimsRunningTurn = ({
  state
}: {
  readonly state: { readonly session: { readonly status: { readonly type: string } } }
}): boolean => ["running", "blocked"].includes(state.session.status.type)
