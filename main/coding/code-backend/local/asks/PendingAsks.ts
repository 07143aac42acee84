/*
 * Reads what agents wait for from the runtime processes that are already live, puts it into the
 * words of the app's pages, and carries answers back. Open and settled asks take the same path:
 * one read, a filter for kinds the app can show, then a mapping that adds project and page ids.
 * Pages and runtime may know a session by different ids, so ids are translated on the way out and
 * again on the way in. Nothing is kept here between calls.
 */
import {
  PendingCallbackAnswerResponseSchema,
  PendingCallbacksReadResponseSchema,
  type PendingCallbackEntry
} from "#shared/desktop/agent-runtime/catalogue.ts"
import type { PendingAsk } from "#shared/service/code/callbacks.ts"
import {
  callbackChunk,
  callbackOutputForKind,
  pendingAskOutcome,
  stampedProjectId
} from "../../../agent-runtime/index.ts"
import type { LocalBackend, OwnedLocalProject } from "../LocalBackend.ts"
import type { LocalCode } from "../LocalCode.ts"

type Backend = Pick<
  LocalBackend,
  | "appServerSessionId"
  | "attachedSessions"
  | "catalogue"
  | "codeSessionId"
  | "connectionPool"
  | "fromFirstLiveProcess"
> & {
  readonly projects: Pick<LocalBackend["projects"], "projectlessProjectId" | "projectsIfLive">
}

type Routes = LocalCode["pendingAsks"]
type Answer = Awaited<ReturnType<Routes["answer"]>>

/** What agents on this machine wait for, in whatever session. Starts no process: then nothing waits. */
export class PendingAsks {
  readonly #backend: Backend

  constructor(backend: Backend) {
    this.#backend = backend
  }

  /** Any process answers for all of them, if they know of each other. */
  async readOpenPendingCallbacks(): Promise<{
    readonly entries: readonly PendingCallbackEntry[]
    readonly incomplete: "not_multiplexed" | "peer_unanswered" | null
  }> {
    const read = await this.#read({})
    if (!read) return { entries: [], incomplete: null }
    const { unanswered } = read
    const entries = read.entries.filter(isKnown)
    // Without multiplexing this reason wins, even if some peers haven't answered either.
    if (!this.#backend.connectionPool.multiplexed) return { entries, incomplete: "not_multiplexed" }
    return { entries, incomplete: unanswered.length > 0 ? "peer_unanswered" : null }
  }

  /**
   * Gives one ask for each entry, in the same order, which the history relies on. Entries without
   * a chunk must be filtered out before, since `chunkOf` throws on them and would fail the whole
   * list.
   */
  async mapPendingAskEntries(entries: readonly PendingCallbackEntry[]): Promise<PendingAsk[]> {
    if (entries.length === 0) return []
    const { catalogue, projects } = this.#backend
    const sessionIds = [...new Set(entries.map(({ sessionId }) => sessionId))]
    // Each read falls back to null by itself, so a failure costs some detail and not the list. The
    // third result is dropped: what matters is that the read is over before `codeSessionId` is
    // called below.
    const [known, projectlessId] = await Promise.all([
      projects.projectsIfLive().catch(() => null),
      projects.projectlessProjectId().catch(() => null),
      // Only their records tell by what ids pages know sessions that were compacted.
      catalogue
        .storedSessions({ sessionIds, includeArchived: true, limit: sessionIds.length })
        .catch(() => null)
    ])
    // If the projects can't be read, `projectId` is null. If they can and none matches, the ask
    // goes to the projectless one.
    return entries.map((entry) => ({
      sessionId: this.#backend.codeSessionId(entry.sessionId),
      title: entry.title ?? null,
      cwd: entry.cwd ?? null,
      projectId: known && (stampedProjectId(known.map(stampable), entry.project) ?? projectlessId),
      callback: chunkOf(entry),
      openedAt: entry.openedAt
    }))
  }

  async list(): ReturnType<Routes["list"]> {
    const { entries, incomplete } = await this.readOpenPendingCallbacks()
    return { asks: await this.mapPendingAskEntries(entries), incomplete }
  }

  async listPendingAskHistory({
    cursor,
    limit
  }: Parameters<Routes["history"]>[0]): ReturnType<Routes["history"]> {
    // An empty cursor is left out like a missing one, while a limit of 0 is passed on.
    const read = await this.#read({
      status: "settled",
      ...(cursor && { cursor }),
      ...(limit !== undefined && { limit })
    })
    if (!read) return { asks: [], nextCursor: null }
    const entries = read.entries.filter(isKnown)
    const asks = await this.mapPendingAskEntries(entries)
    return {
      nextCursor: read.nextCursor ?? null,
      asks: entries.map(({ callback, closedAt }, place) => {
        // Both lists have the same order and length, so the place in one finds the partner in the
        // other.
        const ask = asks[place]
        if (!ask) throw new Error("Mapped pending ask count diverged from entries")
        return Object.assign(ask, {
          closedAt: closedAt ?? callback.updatedAt,
          outcome: pendingAskOutcome(callback)
        })
      })
    }
  }

  async answerPendingAsk({
    sessionId,
    callbackId,
    kind,
    result
  }: Parameters<Routes["answer"]>[0]): Promise<Answer> {
    const output = readOutput(kind, result)
    // Output that can't be built ends here, before any process is asked.
    if (!output) return { answered: false, reason: "invalid_output" }
    const params = {
      sessionId: this.#backend.appServerSessionId(sessionId),
      callbackId,
      kind,
      output
    }
    // The process that holds the session is named as the first to try. `attachedSessions` is
    // looked up by the page's id, while `params` carries the runtime's.
    const answer = await this.#backend.fromFirstLiveProcess(
      (connection) =>
        connection.requestParsed(
          "session/pendingCallback/answer",
          params,
          PendingCallbackAnswerResponseSchema
        ),
      { first: this.#backend.attachedSessions.get(sessionId)?.connection }
    )
    return answer ?? { answered: false, reason: "session_not_here" }
  }

  #read(params: {
    readonly status?: "settled"
    readonly cursor?: string
    readonly limit?: number
  }) {
    return this.#backend.fromFirstLiveProcess((connection) =>
      connection.requestParsed(
        "session/pendingCallbacks/read",
        params,
        PendingCallbacksReadResponseSchema
      )
    )
  }
}

function readOutput(kind: string, result: Parameters<typeof callbackOutputForKind>[1]) {
  try {
    return callbackOutputForKind(kind, result)
  } catch {
    return null
  }
}

/** A newer runtime may ask things that this app has no words for. */
const isKnown = ({ callback }: PendingCallbackEntry): boolean =>
  callbackChunk(callback) !== undefined

function chunkOf({ callback }: PendingCallbackEntry): PendingAsk["callback"] {
  const chunk = callbackChunk(callback)
  if (!chunk || chunk.callbackName === "(other)") {
    throw new Error(`Nobody can answer a callback of the kind ${callback.detail.kind}`)
  }
  return chunk
}

/**
 * A cloud project counts only in the state `backed`; in any other the project is matched as a
 * local one.
 */
const stampable = ({ id, cloud }: OwnedLocalProject) => ({
  id,
  cloud: cloud?.state === "backed" ? { projectId: cloud.projectId } : null
})
