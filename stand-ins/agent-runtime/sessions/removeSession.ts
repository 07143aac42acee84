import { RequestFailed } from "../connection/RequestFailed.ts"
import { removeWorktree, worktreeOf } from "../machine/worktrees.ts"
import type { Runtime } from "../Runtime.ts"
import type { StoredSession } from "../store/SessionStore.ts"

/** Puts a session away, or takes it back. Gives the first ids of those that it had started, which went along. */
export async function archiveSession(
  runtime: Runtime,
  sessionId: string,
  isArchived: boolean,
  mustBeIdle: boolean
): Promise<string[]> {
  const { store, sessions } = runtime
  const stored = store.require(sessionId)
  if (mustBeIdle && isAtWork(runtime, stored)) {
    throw new RequestFailed("conflict", "The agent is at work")
  }
  const set = (session: StoredSession): void => {
    const { conversation, record } = session
    const archivedAt = isArchived ? Date.now() : null
    const status = isAtWork(runtime, session)
      ? record.status
      : { type: isArchived ? ("archived" as const) : ("idle" as const) }
    const live = sessions.find(conversation)
    if (live) live.change({ archivedAt, status })
    else store.change(conversation, { archivedAt, status })
    runtime.tellStored(record.id, isArchived ? "archived" : "unarchived")
  }
  set(stored)
  if (!isArchived) return []
  const started = store
    .startedBy(stored.conversation)
    .filter((each) => !each.record.archivedAt && !isAtWork(runtime, each))
  for (const each of started) set(each)
  for (const each of [stored, ...started]) await clearWorktree(runtime, each)
  return started.map(({ conversation }) => conversation)
}

export async function deleteSession(runtime: Runtime, sessionId: string): Promise<void> {
  const { store, sessions, leases } = runtime
  const stored = store.require(sessionId)
  const live = sessions.find(sessionId)
  const holder = leases.holderOf(stored.conversation)
  if (!live && holder !== undefined) {
    const data = { reason: "session_held", processId: holder }
    throw new RequestFailed("conflict", "Another process works with the session", data)
  }
  if (live) await sessions.close(live)
  for (const { conversation } of store.subagentsOf(stored.conversation)) store.delete(conversation)
  store.delete(stored.conversation)
  runtime.tellStored(stored.record.id, "deleted")
  await clearWorktree(runtime, stored)
}

const isAtWork = ({ leases }: Runtime, { conversation, owesReply }: StoredSession): boolean =>
  owesReply && leases.holderOf(conversation) !== undefined

/** Removes the worktree that was made for a session, unless another one uses it or work would be lost. */
async function clearWorktree({ home, store }: Runtime, { record }: StoredSession): Promise<void> {
  const path = worktreeOf(`${home}/worktrees`, record.cwd)
  if (path !== undefined && store.usersOf(path).length === 0) await removeWorktree(path)
}
