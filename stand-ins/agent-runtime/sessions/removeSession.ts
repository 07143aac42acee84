/*
 * Archives or deletes a session together with those that hang on it. Both ways change the store
 * first, then tell of it, and clear worktrees last, so that the question of who still uses a
 * folder is put to the changed store.
 */
import { join } from "node:path"
import { RequestFailed } from "../connection/RequestFailed.ts"
import { removeWorktree, worktreeOf } from "../machine/worktrees.ts"
import type { SessionStore, StoredSession } from "../store/SessionStore.ts"
import type { Runtime } from "./Runtime.ts"

/** Puts a session away, or takes it back. Gives the first ids of those that it had started, which went along. */
export async function archiveSession(
  runtime: Runtime,
  sessionId: string,
  isArchived: boolean,
  mustBeIdle: boolean
): Promise<string[]> {
  const { store, sessions } = runtime
  const stored = store.require(sessionId)
  // Only the named session is checked; those that it started may be at work.
  if (mustBeIdle && isAtWork(runtime, stored)) {
    throw new RequestFailed("conflict", "The agent is at work")
  }
  const set = (session: StoredSession): void => {
    const { conversation, record } = session
    const archivedAt = isArchived ? Date.now() : null
    // A session at work keeps its status and gets only the archive time, so its turn still shows
    // as running.
    const status = isAtWork(runtime, session)
      ? record.status
      : { type: isArchived ? ("archived" as const) : ("idle" as const) }
    // A live session has to make the change itself; the store is written directly only when none
    // is live here.
    const live = sessions.find(conversation)
    if (live) {
      live.change({ archivedAt, status })
      // What has waited meanwhile, such as a loop.
      live.goOn()
    } else store.change(conversation, { archivedAt, status })
    runtime.tellStored(record.id, isArchived ? "archived" : "unarchived")
  }
  set(stored)
  // Taking back concerns this one session; those archived along with it stay away.
  if (!isArchived) return []
  const started = store.archivedWith(stored.conversation)
  for (const each of started) set(each)
  // Begins only when the whole group is archived, as its sessions may share a folder.
  for (const each of [stored, ...started]) await clearWorktree(runtime, each)
  return started.map(({ conversation }) => conversation)
}

export async function deleteSession(runtime: Runtime, sessionId: string): Promise<void> {
  const { store, sessions, leases } = runtime
  const stored = store.require(sessionId)
  const live = sessions.find(sessionId)
  const holder = leases.holderOf(stored.conversation)
  // A lease without a live session here belongs to another process, which would go on working with
  // deleted data.
  if (!live && holder !== undefined) {
    const data = { reason: "session_held", processId: holder }
    throw new RequestFailed("conflict", "Another process works with the session", data)
  }
  // Closed before the deletion, so that it doesn't write to a session that is gone.
  if (live) await sessions.close(live)
  deleteFamily(store, stored.conversation)
  runtime.tellStored(stored.record.id, "deleted")
  await clearWorktree(runtime, stored)
}

function deleteFamily(store: SessionStore, conversation: string): void {
  // Goes down to the deepest subagents first, so none is left without its parent.
  for (const subagent of store.subagentsOf(conversation)) deleteFamily(store, subagent.conversation)
  store.delete(conversation)
}

/**
 * A reply can still be owed after its process has ended, so someone must also hold the lease.
 */
const isAtWork = ({ leases }: Runtime, { conversation, owesReply }: StoredSession): boolean =>
  owesReply && leases.holderOf(conversation) !== undefined

/** Removes the worktree that was made for a session, unless another one uses it or work would be lost. */
async function clearWorktree(
  { home, store, sessions }: Runtime,
  { conversation, record }: StoredSession
): Promise<void> {
  const path = worktreeOf(join(home, "worktrees"), record.cwd)
  // A session that isn't live here counts as free.
  const isFree = sessions.find(conversation)?.isQuiescent ?? true
  if (path !== undefined && isFree && store.usersOf(path).length === 0) await removeWorktree(path)
}
