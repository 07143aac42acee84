/*
 * Sends one session's requests over its leased connection and brings the outcome into the copy of
 * its state. Compacting, summarizing and rewinding are answered with a whole state, which replaces
 * the copy; the last two record first what was cut from the history. Loop changes and stopped
 * subagents are followed by a resync instead. Along the way the session that asked each callback
 * is noted from the states that come in, so that an answer can tell for whom it was.
 */
import type { z } from "zod"
import {
  CompactResponseSchema,
  RewindResponseSchema,
  SummarizeResponseSchema
} from "#shared/desktop/agent-runtime/changes.ts"
import type { CheckpointEntry } from "#shared/desktop/agent-runtime/entries.ts"
import type { ParamsOf } from "#shared/desktop/agent-runtime/methods.ts"
import type { AppServerState } from "#shared/desktop/agent-runtime/sessions.ts"
import {
  LoopCreateResponseSchema,
  LoopDeleteResponseSchema,
  LoopUpdateResponseSchema,
  McpAppCallToolResponseSchema
} from "#shared/desktop/agent-runtime/sideWork.ts"
import { SessionSubagentsInterruptResponseSchema } from "#shared/desktop/agent-runtime/turns.ts"
import type { CallbackAnswer } from "#shared/service/code/callbacks.ts"
import { respondToCallback } from "../asks/respondToCallback.ts"
import { AppServerResponseError } from "../connection/failures.ts"
import { requestOlderHistoryPage } from "../history/requestOlderHistoryPage.ts"
import { uniqueById } from "../history/uniqueById.ts"
import type { TurnInput } from "../input/turnInputToAppServer.ts"
import { firstTurnAt } from "../messages/createCodeTurnAssigner.ts"
import type { AppServerLease } from "../pools/AppServerConnectionPool.ts"
import { publicStateFromReplica } from "../replica/publicState.ts"
import type { AppServerPublicState, AppServerReplicaState } from "../replica/ReplicaState.ts"
import { replicaStateFromWire } from "../replica/replicaStateFromWire.ts"
import { cutCheckpointIds, lastTurnOf, prefixCutOf, suffixCutOf } from "./cuts.ts"
import { logger, type AttachedSessionOptions } from "./ReplicatedSession.ts"
import { SessionTurns } from "./SessionTurns.ts"

/**
 * The session id is left out because the session fills in its own.
 */
type LoopInput<Method extends "loops/create" | "loops/update"> = Omit<ParamsOf<Method>, "sessionId">

/** The runtime would not sum up the conversation. Its words may be shown, by their code. */
export class AppServerSummaryRefusedError extends Error {
  readonly code: string

  constructor(cause: AppServerResponseError) {
    super(cause.message, { cause })
    this.name = "AppServerSummaryRefusedError"
    this.code = cause.code
  }
}

/** For whom a question was asked. */
export type CallbackAsker = "own" | "subagent" | "other" | "none"

/** The live form of one coding session: all that is asked of it while the runtime works for it. */
export class AttachedAppServerSession extends SessionTurns {
  readonly #lease: AppServerLease
  /** By callback, the session that asked. */
  readonly #askers = new Map<string, string>()

  /**
   * The connection is taken from the lease and is no option, so the two can't differ.
   */
  constructor(lease: AppServerLease, options: Omit<AttachedSessionOptions, "connection">) {
    super({ ...options, connection: lease.connection })
    this.#lease = lease
    // Private fields exist only once super has returned, so the first replica's askers are noted
    // here and not by way of installState.
    this.#noteAskers(options.replica)
  }

  /** Goes on with a short form of the conversation, under a new id at the runtime. */
  async compact(instructions?: string): Promise<void> {
    // Blank instructions count as none: "  " is trimmed to "", and the spread below then adds no
    // key.
    const extraInstructions = instructions?.trim()
    const { state } = await this.connection.requestParsed(
      "session/compact",
      { sessionId: this.appServerSessionId, ...(extraInstructions && { extraInstructions }) },
      CompactResponseSchema
    )
    await this.installAnswer(replicaStateFromWire(state))
  }

  /** Puts a summary in the place of all that was said from an entry on, or up to it. */
  async summarize(
    entryId: string,
    scope: "from_here" | "up_to_here",
    idempotencyKey: string
  ): Promise<void> {
    // Must come before the request: the cut is worked out from the history as it was, and the
    // answer no longer holds all of it.
    const before = await this.#readBackToTurnOf(entryId)
    const { state, checkpoint } = await this.askForTurn(
      "session/summarize",
      { sessionId: this.appServerSessionId, idempotencyKey, entryId, scope },
      SummarizeResponseSchema
    ).catch((cause: unknown) => {
      // Only an answer of the runtime counts as a refusal. Other failures, such as a lost
      // connection, go on unchanged.
      throw cause instanceof AppServerResponseError
        ? new AppServerSummaryRefusedError(cause)
        : cause
    })
    await this.#installSummarized({ state, checkpoint, entryId, before })
  }

  /** Takes a message back, with all that came after it, and sends another one in its place. */
  rewind(
    entryId: string,
    turnInput: TurnInput,
    {
      clientMessageId,
      stopBackgroundProcesses
    }: { readonly clientMessageId: string; readonly stopBackgroundProcesses: boolean }
  ): Promise<void> {
    return this.once(clientMessageId, async () => {
      await this.afterPluginReload()
      // Held on to before the request, since installing the answer replaces this.state. Older
      // pages are not read here, so the entry may be missing from it; #installSummarized allows
      // for that.
      const before = this.state
      const message = this.messageParams(turnInput, clientMessageId)
      const { state, checkpoint, turn } = await this.askForTurn(
        "session/rewind",
        { ...message, entryId, stopBackgroundProcesses },
        RewindResponseSchema
      )
      await this.#installSummarized({ state, checkpoint, entryId, before })
      await this.followStream(({ turns }) => turns.some(({ id }) => id === turn.id))
    })
  }

  createLoop(input: LoopInput<"loops/create">): Promise<z.infer<typeof LoopCreateResponseSchema>> {
    // The session's own id stands last, so it wins over one that the input might carry.
    const params = { ...input, sessionId: this.appServerSessionId }
    const request = this.connection.requestParsed("loops/create", params, LoopCreateResponseSchema)
    return this.#showLoop(request, "creation")
  }

  updateLoop(input: LoopInput<"loops/update">): Promise<z.infer<typeof LoopUpdateResponseSchema>> {
    const params = { ...input, sessionId: this.appServerSessionId }
    const request = this.connection.requestParsed("loops/update", params, LoopUpdateResponseSchema)
    return this.#showLoop(request, "update")
  }

  deleteLoop(loopId: string): Promise<z.infer<typeof LoopDeleteResponseSchema>> {
    const params = { sessionId: this.appServerSessionId, loopId }
    const request = this.connection.requestParsed("loops/delete", params, LoopDeleteResponseSchema)
    return this.#showLoop(request, "deletion")
  }

  async stopSubagents(): Promise<void> {
    const { results } = await this.connection.requestParsed(
      "session/subagents/interrupt",
      { sessionId: this.appServerSessionId, reason: "Stopped by user" },
      SessionSubagentsInterruptResponseSchema
    )
    // Comes before the failures are told, so that the copy is also renewed when only some
    // subagents could be stopped.
    await this.resync()
    const failed = results.filter(({ outcome }) => outcome === "failed")
    if (failed.length === 0) return
    // With a failed for "timeout" and b failed without an error, this reads "a: timeout; b".
    const detail = failed.map(({ name, error }) => (error ? `${name}: ${error}` : name)).join("; ")
    throw new Error(`Could not stop subagents: ${detail}`)
  }

  /** For an app that the agent has opened. The transcript gets nothing of it. */
  async callMcpAppTool(
    input: Omit<ParamsOf<"session/mcpApp/callTool">, "sessionId">
  ): Promise<unknown> {
    // `arguments` can't be the name of a variable in a module, hence `given`.
    const { server, toolName, arguments: given } = input
    const { result } = await this.connection.requestParsed(
      "session/mcpApp/callTool",
      { sessionId: this.appServerSessionId, server, toolName, arguments: given },
      McpAppCallToolResponseSchema
    )
    return result
  }

  /** `route` tells a report how the session was found. */
  async answerCallback(
    answer: { readonly callbackId: string; readonly result: CallbackAnswer },
    route: string
  ): Promise<void> {
    const trail = {
      route,
      sessionSwitched: this.appServerIds.size > 1,
      requestedFor: this.askerOf(answer.callbackId)
    }
    await respondToCallback(this.connection, this.state, answer, trail)
  }

  /**
   * "none" means that no state noted here has listed the callback. All ids that the session has
   * had at the runtime count as "own", and "other" is an asker that is neither this session nor a
   * child it serves.
   */
  askerOf(callbackId: string): CallbackAsker {
    const asker = this.#askers.get(callbackId)
    if (asker === undefined) return "none"
    if (this.appServerIds.has(asker)) return "own"
    return this.children.serves(asker) ? "subagent" : "other"
  }

  /** Ends what pages follow, with a failure when there is one to tell. */
  closePublisher({ failure }: { readonly failure?: unknown } = {}): void {
    // Only undefined means that there is no failure; null would be passed on as one.
    if (failure === undefined) this.options.publisher.close()
    else this.options.publisher.fail(failure)
  }

  /** Ends the session's work at the runtime, and gives its connection back. */
  async disposeRuntime(reason?: string): Promise<void> {
    // Runs before the first await, so the session is detached by the time the caller holds the
    // promise, even if the release fails later.
    this.detach()
    await this.#lease.release(this.appServerSessionId, reason)
  }

  protected override installState(next: AppServerReplicaState): void {
    // Noted before the state is installed, so whatever the installing sets off can already ask
    // askerOf.
    this.#noteAskers(next)
    super.installState(next)
  }

  #noteAskers({ activeCallbacks }: AppServerReplicaState): void {
    // Nothing is taken out again: a callback that is no longer active can still be traced to its
    // asker.
    for (const { callbackId, sessionId } of activeCallbacks) this.#askers.set(callbackId, sessionId)
  }

  async #installSummarized({
    state,
    checkpoint,
    entryId,
    before
  }: {
    readonly state: AppServerState
    readonly checkpoint: CheckpointEntry
    readonly entryId: string
    readonly before: AppServerPublicState
  }): Promise<void> {
    const replica = replicaStateFromWire(state)
    // A checkpoint without details, or with another scope, is treated as a cut of the end.
    if (checkpoint.details?.scope === "up_to_here") {
      this.recordCut(prefixCutOf(before, entryId), "all")
    } else {
      // The mark of the cut stands after what is kept.
      const { entries } = replica.history
      const marks = new Set(cutCheckpointIds(entries, checkpoint, entryId))
      const mark = entries.findIndex(({ id }) => marks.has(id))
      // With the mark at index 3, entries 0 to 2 are kept. Without a mark all are kept: the -1
      // itself would make slice drop the last entry.
      const history = {
        ...replica.history,
        entries: entries.slice(0, mark === -1 ? undefined : mark)
      }
      // suffixCutOf reads public state, so the kept entries are brought into that form first.
      const kept = publicStateFromReplica({ ...replica, history })
      // When the first answer was lost, the state has been without these turns before.
      const wasThere = before.history.entries.some(({ id }) => id === entryId)
      // If the entry is gone from the earlier state, that state's last turn can't tell where the
      // cut ended. The checkpoint's time stands in: if firstTurnAt gives 500, the last turn is
      // 499.
      const lastTurn = wasThere ? lastTurnOf(before) : firstTurnAt(checkpoint.createdAt) - 1
      const { cut, lastKeptTurn } = suffixCutOf(kept, lastTurn)
      this.recordCut(cut, lastKeptTurn)
    }
    await this.installAnswer(replica)
  }

  /** The state, with at least one entry before the turn of the given one. */
  async #readBackToTurnOf(entryId: string): Promise<AppServerPublicState> {
    // Taken once, so changes that arrive while pages are read don't get into the result.
    const { state } = this
    let { entries } = state.history
    let { before } = state.history.cursor
    const read = new Set<string>()
    while (before != null && !holdsEntryBeforeTurn(entries, entryId)) {
      // A cursor that came round again would keep the loop going for ever.
      if (read.has(before)) throw new Error(`App-server history cursor repeated: ${before}`)
      read.add(before)
      const page = await requestOlderHistoryPage(this.connection, this.appServerSessionId, before)
      entries = uniqueById([...page.entries, ...entries])
      before = page.cursor.before
    }
    // Goes to the caller alone; the session's own state keeps its shorter history.
    return { ...state, history: { ...state.history, entries, cursor: { before } } }
  }

  async #showLoop<Answer extends { readonly loop: { readonly id: string } }>(
    request: Promise<Answer>,
    change: string
  ): Promise<Answer> {
    const answer = await request
    // The loop has already been changed by now, so a failed refresh is only logged. Throwing would
    // make the change look failed and invite a second try. A failure of the request itself still
    // reaches the caller.
    await this.resync().catch((error: unknown) =>
      logger.error(`Failed to refresh session after loop ${change}`, {
        sessionId: this.codeSessionId,
        loopId: answer.loop.id,
        error
      })
    )
    return answer
  }
}

function holdsEntryBeforeTurn(
  entries: AppServerPublicState["history"]["entries"],
  entryId: string
): boolean {
  const entry = entries.find(({ id }) => id === entryId)
  // Not read yet, so the caller goes on to older pages as long as there is a cursor.
  if (!entry) return false
  // Finds where the entry's turn begins. Entries without a turn match by id alone, or two of them
  // would pass for one turn.
  const start = entries.findIndex(
    ({ id, turnId }) => id === entryId || (turnId !== undefined && turnId === entry.turnId)
  )
  // For the turns t1, t2, t2 and the last entry, the start is 1, so t1 lies before it. A start of
  // 0 is not enough, as an older page may hold more of the same turn.
  return start > 0
}
