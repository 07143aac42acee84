import type { QueryClient } from "@tanstack/react-query"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import type { CodeProcedures } from "../../../service/code-procedures/index.ts"
import { passByInHistory } from "../../../service/navigation/index.ts"
import {
  findSessionInCache,
  applySessionCacheUpdateWithRollback,
  unarchiveSessionInCache,
  updateSessionInCache,
  insertPinnedSessionAtTop,
  invalidateSessionLists,
  removeSessionFromPinnedListCache,
  rollbackSessionCacheUpdate,
  emptySessionCacheUpdate,
  mergeSessionCacheUpdates,
  type SessionCacheUpdate
} from "../../session-records/index.ts"
import { readSessionListsAgain } from "../lists/applyNotification.ts"
import { showFreshSession } from "../lists/showFreshSession.ts"
import { deepestFirst, startedSessionsDeletedWith } from "../trees/startedSessionsDeletedWith.ts"
import { startedSessionsLikelyArchivedWith } from "./startedSessionsLikelyArchivedWith.ts"

export type SessionChange =
  | "rename"
  | "pin"
  | "unpin"
  | "archive"
  | "restore"
  | "seen"
  | "move"
  | "stop"
  | "delete"

type Mutations = CodeProcedures["sessions"]
type MutationName =
  | "update"
  | "setPinned"
  | "setArchived"
  | "setSeen"
  | "moveToProject"
  | "cancel"
  | "delete"
type Variables<Name extends MutationName> = Mutations[Name]["~types"]["input"]
type Answer<Name extends MutationName> = Mutations[Name]["~types"]["output"]

/**
 * What can be done to a session as a whole. Lists show it at once, and show how things were when the
 * service refuses; `onRefused` tells the user.
 */
export class SessionChanges {
  readonly #procedures: Mutations
  readonly #queryClient: QueryClient
  readonly #onRefused: (change: SessionChange) => void

  constructor(
    { sessions }: Pick<CodeProcedures, "sessions">,
    queryClient: QueryClient,
    onRefused: (change: SessionChange) => void
  ) {
    this.#procedures = sessions
    this.#queryClient = queryClient
    this.#onRefused = onRefused
  }

  rename({ id, projectId }: CodeSession, title: string): Promise<boolean> {
    return this.#change("rename", this.#show({ id, projectId }, { title }), () =>
      this.#askFor("title", "update", { id, projectId, title })
    )
  }

  /** One that is unpinned goes when the service has answered: only then is it known where to. */
  setPinned(session: CodeSession, pinned: boolean): Promise<boolean> {
    const { id } = session
    if (!pinned) {
      return this.#change("unpin", emptySessionCacheUpdate, () =>
        this.#askFor("pinnedAt", "setPinned", { id, pinned })
      )
    }
    const pinnedAt = new Date().toISOString()
    const shown = this.#show(session, { pinnedAt })
    insertPinnedSessionAtTop(this.#queryClient, { ...session, pinnedAt })
    return this.#change(
      "pin",
      shown,
      () => this.#askFor("pinnedAt", "setPinned", { id, pinned }),
      () => removeSessionFromPinnedListCache(this.#queryClient, id)
    )
  }

  /** What came of the session mostly goes along. The service tells what really did. */
  archive({ id, projectId }: CodeSession, isAtWork = false): Promise<boolean> {
    const guessed = startedSessionsLikelyArchivedWith(this.#queryClient, projectId, id)
    const shown = [...guessed, id].map((each) =>
      this.#show({ id: each, projectId }, { isArchived: true })
    )
    return this.#change("archive", mergeSessionCacheUpdates(...shown), async () => {
      // Out of sight it would work on, and go on asking.
      if (isAtWork) await this.#ask("cancel", { id, projectId })
      const { startedSessions } = await this.#askFor("isArchived", "setArchived", {
        id,
        projectId,
        archived: true
      })
      const archived = new Set(startedSessions?.archived)
      const isAsGuessed = archived.size === guessed.length && guessed.every((i) => archived.has(i))
      if (!isAsGuessed) await invalidateSessionLists(this.#queryClient, { projectId })
    })
  }

  restore({ id, projectId }: CodeSession): Promise<boolean> {
    const shown = unarchiveSessionInCache(this.#queryClient, projectId, id)
    return this.#change("restore", shown, () =>
      this.#askFor("isArchived", "setArchived", { id, projectId, archived: false })
    )
  }

  setSeen({ id, projectId }: CodeSession, seen: boolean): Promise<boolean> {
    return this.#change("seen", this.#show({ id, projectId }, { isUnseen: !seen }), () =>
      this.#askFor("isUnseen", "setSeen", { id, seen })
    )
  }

  /** Nobody has asked for it, so that nobody is told when it fails. */
  async see({ id, projectId }: CodeSession): Promise<void> {
    const shown = this.#show({ id, projectId }, { isUnseen: false })
    try {
      await this.#askFor("isUnseen", "setSeen", { id, seen: true })
    } catch {
      rollbackSessionCacheUpdate(this.#queryClient, shown)
    }
  }

  move(session: CodeSession, projectId: string): Promise<boolean> {
    const data = { session, projectId }
    const shown = applySessionCacheUpdateWithRollback(this.#queryClient, {
      operation: "move",
      data
    })
    return this.#change("move", shown, () =>
      this.#askFor("projectId", "moveToProject", { id: session.id, projectId })
    )
  }

  stop({ id, projectId }: CodeSession): Promise<boolean> {
    return this.#change("stop", emptySessionCacheUpdate, () =>
      this.#askFor(null, "cancel", { id, projectId })
    )
  }

  /** Deletes a session with what came of it, whatever came last first. */
  async delete(session: CodeSession, started: readonly CodeSession[]): Promise<boolean> {
    const levels = deepestFirst(
      session.id,
      startedSessionsDeletedWith(session.id, session.projectId, started)
    )
    for (const level of [...levels, [session]]) {
      // One that is still there must not lose the session that it came of.
      const areDeleted = await Promise.all(level.map((each) => this.#deleteOne(each)))
      if (areDeleted.includes(false)) return false
    }
    return true
  }

  async #deleteOne({ id, projectId, pinnedAt }: CodeSession): Promise<boolean> {
    const data = { id, projectId, pinnedAt }
    const shown = applySessionCacheUpdateWithRollback(this.#queryClient, {
      operation: "delete",
      data
    })
    const idempotencyKey = crypto.randomUUID()
    const isDeleted = await this.#change("delete", shown, () =>
      this.#ask("delete", { id, projectId, idempotencyKey })
    )
    if (isDeleted) passByInHistory(id)
    return isDeleted
  }

  #show(
    { id, projectId }: Pick<CodeSession, "id" | "projectId">,
    update: Parameters<typeof updateSessionInCache>[3]
  ): SessionCacheUpdate {
    return updateSessionInCache(this.#queryClient, projectId, id, update)
  }

  /**
   * Shows what the service answers. Where the session was changed meanwhile, by somebody else or by another
   * action, all of the answer but the field may be older than that.
   */
  async #askFor<Name extends Exclude<MutationName, "delete">>(
    field: keyof CodeSession | null,
    name: Name,
    variables: Variables<Name> & { readonly id: string }
  ): Promise<Answer<Name>> {
    const find = () => findSessionInCache(this.#queryClient, variables.id)
    const before = find()
    const answer = await this.#ask(name, variables)
    const { startedSessions: _, ...session } = answer as Answer<"setArchived">
    const known = find()
    if (known === before) showFreshSession(this.#queryClient, session)
    else if (known && field) {
      showFreshSession(this.#queryClient, { ...known, [field]: session[field] })
    }
    return answer
  }

  /** Tells whether the service did it. */
  async #change(
    change: SessionChange,
    shown: SessionCacheUpdate,
    ask: () => Promise<unknown>,
    takeBack: () => void = () => {}
  ): Promise<boolean> {
    try {
      await ask()
      return true
    } catch {
      // The query client has reported it.
      rollbackSessionCacheUpdate(this.#queryClient, shown)
      takeBack()
      readSessionListsAgain(this.#queryClient)
      this.#onRefused(change)
      return false
    }
  }

  /** One after the other for each session: the last change counts. */
  async #ask<Name extends MutationName>(
    name: Name,
    variables: Variables<Name> & { readonly id: string }
  ): Promise<Answer<Name>> {
    const mutation = this.#queryClient.getMutationCache().build(this.#queryClient, {
      ...(this.#procedures[name].mutationOptions() as object),
      scope: { id: `code session ${variables.id}` }
    })
    return (await mutation.execute(variables)) as Answer<Name>
  }
}
