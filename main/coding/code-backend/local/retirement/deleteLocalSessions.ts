import { getLogger } from "../../../../base/telemetry/index.ts"

const logger = getLogger("code-backend")

/** What the panels beside a session keep for it: terminals, files, their own data. */
export interface ModuleSessions {
  /** Keeps them still until the returned function is called. */
  suspend(sessionId: string): Promise<() => void>
  dispose(sessionId: string): Promise<void>
  removeStorage(sessionId: string): Promise<void>
}

/** What else the app keeps for a session. */
export interface Cleared {
  readonly modules: ModuleSessions
  readonly attachments: { deleteSessionAttachments(sessionId: string): Promise<void> }
  readonly sessionSources: { forget(sessionId: string): void }
}

/**
 * Deletes sessions with all that the app keeps beside them. What was deleted stays deleted, even when some
 * of the rest can't be cleared.
 */
export async function deleteLocalSessions<Result>(
  sessionIds: readonly string[],
  disposal: "before_delete" | "after_removal",
  deleteLocal: () => Promise<Result>,
  removedOf: (result: Result) => readonly string[],
  { modules, attachments, sessionSources }: Cleared
): Promise<Result> {
  const suspensions = await Promise.allSettled(sessionIds.map((id) => modules.suspend(id)))
  try {
    for (const suspension of suspensions) {
      if (suspension.status === "rejected") throw suspension.reason
    }
    if (disposal === "before_delete") for (const id of sessionIds) await modules.dispose(id)
    const result = await deleteLocal()
    for (const id of removedOf(result)) {
      if (disposal === "after_removal") await clear("module hosts", id, () => modules.dispose(id))
      await clear("module storage", id, () => modules.removeStorage(id))
      await clear("attachments", id, () => attachments.deleteSessionAttachments(id))
      sessionSources.forget(id)
    }
    return result
  } finally {
    for (const suspension of suspensions) {
      if (suspension.status === "fulfilled") suspension.value()
    }
  }
}

async function clear(what: string, sessionId: string, work: () => Promise<void>): Promise<void> {
  try {
    await work()
  } catch (error) {
    logger.warn(`Failed to clear the ${what} of deleted session ${sessionId}`, { error })
  }
}
