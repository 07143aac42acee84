/*
 * Writes a new stored session that takes over the source's descriptive fields and settings, then
 * copies its history up to the chosen entry. Whatever was still open in the copy is ended there,
 * while the source is only read. The news goes out last, when the copy is complete.
 */
import { endEntry } from "./endEntry.ts"
import { newSession } from "./newSession.ts"
import type { Runtime } from "./Runtime.ts"

/** Copies a session up to an entry, without opening it. Gives the copy's id. */
export function forkSession(runtime: Runtime, sessionId: string, lastEntryId?: string): string {
  const { store } = runtime
  const { conversation, record, details } = store.require(sessionId)
  const { cwd, project, title, preview } = record
  const source = store.history(conversation)
  // Without a chosen entry the newest one marks the fork. An empty history has none, and
  // `forkedFrom` is then left out.
  const entryId = lastEntryId ?? source.readPage(1)?.entries[0]?.id
  const { workspaceRoots, accessRoots, isTrusted, approvalPolicy, modelAlias, usedTokens } = details
  const fork = newSession(
    {
      parentSessionId: record.id,
      ...(entryId !== undefined && {
        forkedFrom: { sessionId: record.formerIds[0] ?? record.id, entryId }
      }),
      ...(cwd !== undefined && { cwd }),
      ...(project && { project }),
      ...(title !== undefined && { title }),
      ...(preview !== undefined && { preview })
    },
    {
      workspaceRoots,
      accessRoots,
      isTrusted,
      approvalPolicy,
      usedTokens,
      ...(modelAlias !== undefined && { modelAlias })
    }
  )
  store.write(fork)
  const history = store.history(fork.conversation)
  history.copyFrom(source, lastEntryId)
  // The turn that is under way goes on in the other session alone.
  for (const entry of history.readOpen()) history.put(endEntry(entry))
  const last = history.lastTurn()
  // Ending the entries doesn't end their turn: a copied turn would otherwise stay in progress with
  // nobody working on it.
  if (last?.status === "in_progress") history.putTurn({ ...last, status: "interrupted" })
  history.log.close()
  runtime.tellStored(fork.record.id, "created")
  return fork.record.id
}
