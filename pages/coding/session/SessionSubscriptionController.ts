import {
  computeBackoffDelay,
  getRetryAfterMs,
  isRetryableError
} from "#shared/helpers/retry/index.ts"
import { isRootPatch } from "#shared/helpers/state-patch/index.ts"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import type { CodeSessionState } from "#shared/service/code/messages.ts"
import { extractProcedureErrorDetails } from "../../service/query/index.ts"
import type { HistoryCut, SessionMessage } from "../session-records/index.ts"
import {
  haveSameMaterializedMessageCreatedAt,
  isTerminalSessionStatus
} from "../session-records/index.ts"
import { applySessionStatePatches } from "./applySessionStatePatches.ts"
import { findNewHistoryCuts } from "./findNewHistoryCuts.ts"
import type { MessageMaterializer } from "./MessageMaterializer.ts"
import type {
  ConnectionState,
  ResetReason,
  SessionDebugStore,
  SessionEvent
} from "./SessionDebugStore.ts"

/** The state of an open session with all messages that the page has of it. */
export interface RenderedSessionState extends Omit<CodeSessionState, "messages"> {
  /** The oldest first. */
  readonly messages: readonly SessionMessage[]
}

export interface SessionSubscriptionSnapshot {
  /** Null until the service has told it. */
  readonly sessionState: RenderedSessionState | null
  /** Why the session is not followed any more. */
  readonly subscriptionError: Error | null
  readonly isReconnecting: boolean
  readonly historyCuts: readonly HistoryCut[]
}

export interface SessionAlert {
  readonly reason: "terminal-protocol-error"
  readonly sessionId: string
  readonly streamInputId: string
  readonly eventId: string | null
  readonly resumeFromId: string | null
  readonly lastReceivedId: string | null
  readonly hasConnectedOnce: boolean
  readonly patches: SessionEvent["data"] | null
  readonly error: unknown
}

type AlertInput = Pick<SessionAlert, "streamInputId" | "eventId" | "resumeFromId" | "patches"> & {
  readonly error?: unknown
}

export interface SessionSubscriptionOptions {
  readonly sessionId: string
  readonly materializer: MessageMaterializer
  readonly debugStore?: SessionDebugStore | undefined
  readonly onUnauthorizedResponse: () => void
  readonly onReportAlert: (alert: SessionAlert) => void
  /** Turns are no longer part of the conversation. */
  readonly onHistoryCut: (cut: HistoryCut) => void
  /** The live state has let go of messages. The stored history has to have them from now on. */
  readonly onMessagesReleased: (messages: readonly SessionMessage[]) => void
  /** The page's copy of the history may be another one than the service's by now. */
  readonly onHistoryOutdated: () => void
}

const initialSnapshot: SessionSubscriptionSnapshot = {
  sessionState: null,
  subscriptionError: null,
  isReconnecting: false,
  historyCuts: []
}

/** A stream that ends sooner has not done its work, whatever it has brought. */
const SHORT_STREAM_MS = 5000

/** Knows what is shown of one open session, and when its stream has to open again. */
export class SessionSubscriptionController {
  readonly sessionId: string
  readonly #options: SessionSubscriptionOptions
  readonly #materializer: MessageMaterializer
  readonly #listeners = new Listeners()
  #snapshot = initialSnapshot
  #projectedSessionState: CodeSessionState | null = null
  #historicalMessages: readonly SessionMessage[] | undefined
  #resumeFromId: string | null = null
  #lastReceivedId: string | null = null
  #hasConnectedOnce = false
  #connectedAt: number | null = null
  /** Streams in a row that have ended without having done their work. */
  #emptyCompletions = 0
  #cancelScheduledReset: (() => void) | null = null
  /** The service has ended the stream, and it need not open again by itself. */
  #isFinished = false
  #isDestroyed = false
  #openStream: () => void = () => {}

  constructor(options: SessionSubscriptionOptions) {
    this.#options = options
    this.sessionId = options.sessionId
    this.#materializer = options.materializer
  }

  readonly subscribe = this.#listeners.subscribe

  readonly getSnapshot = (): SessionSubscriptionSnapshot => this.#snapshot

  get hasConnectedOnce(): boolean {
    return this.#hasConnectedOnce
  }

  /** What closes the stream, if there is one, and opens it anew. */
  set openStream(openStream: () => void) {
    this.#openStream = openStream
  }

  /** Where the new stream goes on. Without a state to change, only the whole one is of use. */
  beginStream(): string | null {
    this.#clearReconnectTimer()
    this.#lastReceivedId = null
    this.#isFinished = false
    return this.#projectedSessionState ? this.#resumeFromId : null
  }

  onEvent(event: SessionEvent, streamInputId = "unknown"): void {
    if (this.#isDestroyed) return
    const { debugStore } = this.#options
    const { id, data } = event
    const isBootstrap = data.some(isRootPatch)
    if (!isBootstrap && id === this.#lastReceivedId) {
      debugStore?.recordEventSkipped(streamInputId, id, "It has come before")
      return
    }
    let next: CodeSessionState | null
    try {
      next = applySessionStatePatches(this.#projectedSessionState, data)
    } catch (error) {
      // The page and the service no longer mean the same state. The whole one comes again.
      debugStore?.recordEventSkipped(streamInputId, id, String(error))
      this.reset("cursor-repair", streamInputId)
      this.#planReconnect(streamInputId)
      return
    }
    if (!next) {
      debugStore?.recordEventSkipped(
        streamInputId,
        id,
        "There is no state yet that it could change"
      )
      return
    }
    this.#lastReceivedId = id
    this.#resumeFromId = id
    debugStore?.recordEvent(streamInputId, { event, isBootstrap, resumeFromId: id })
    this.#project(next, isBootstrap)
  }

  onConnectionStateChange({ state }: ConnectionState): void {
    if (this.#isDestroyed) return
    if (this.#snapshot.subscriptionError) {
      this.#publish({ isReconnecting: false })
      return
    }
    if (state === "pending") {
      this.#hasConnectedOnce = true
      this.#connectedAt = Date.now()
    }
    this.#publish({
      isReconnecting:
        state === "connecting"
          ? this.#hasConnectedOnce
          : state !== "pending" && this.#cancelScheduledReset !== null
    })
  }

  /** The service has ended the stream. */
  onComplete(streamInputId = "unknown"): void {
    if (this.#isDestroyed) return
    const status = this.#projectedSessionState?.status ?? null
    this.#options.debugStore?.recordComplete(streamInputId, status)
    if (isTerminalSessionStatus(status)) this.#isFinished = true
    else this.#planReconnect(streamInputId)
  }

  /**
   * Ends it for good, unless the service only takes no more for now. One that is away is no error: the stream
   * waits for it by itself.
   */
  onError(error: unknown, streamInputId = "unknown"): void {
    if (this.#isDestroyed) return
    const details = extractProcedureErrorDetails(error)
    const isPassing = details?.code !== undefined && isRetryableError(error)
    this.#options.debugStore?.recordError(streamInputId, { error, terminal: !isPassing })
    if (isPassing) {
      this.#planReconnect(streamInputId, getRetryAfterMs(error) ?? 0)
      return
    }
    // Without the key of a provider of models nobody is signed out.
    if (details?.code === "UNAUTHORIZED" && details.reason !== "provider_key_missing") {
      this.#options.onUnauthorizedResponse()
    }
    if (details?.code === "BAD_REQUEST") {
      const resumeFromId = this.#resumeFromId
      this.reportAlert("terminal-protocol-error", {
        streamInputId,
        eventId: null,
        resumeFromId,
        patches: null,
        error
      })
    }
    this.stop(
      error instanceof Error ? error : new Error("Session subscription failed", { cause: error })
    )
  }

  stop(subscriptionError: Error): void {
    if (this.#isDestroyed) return
    this.#clearReconnectTimer()
    this.#publish({ subscriptionError, isReconnecting: false })
  }

  reportAlert(reason: SessionAlert["reason"], { error = null, ...input }: AlertInput): void {
    this.#options.onReportAlert({
      reason,
      sessionId: this.sessionId,
      lastReceivedId: this.#lastReceivedId,
      hasConnectedOnce: this.#hasConnectedOnce,
      ...input,
      error
    })
  }

  setHistoricalMessages(messages: readonly SessionMessage[]): void {
    if (this.#isDestroyed || messages === this.#historicalMessages) return
    this.#historicalMessages = messages
    this.#materializer.seedStableMessages(messages)
    const shown = this.#snapshot.sessionState?.messages
    if (!this.#projectedSessionState) return
    if (shown && showTheSame(shown, this.#materializer.messages)) return
    this.#render(this.#projectedSessionState)
  }

  /** After a sleep or a change of networks a stream can stay open and silent for ever. */
  resubscribeNow(streamInputId = "unknown"): void {
    if (this.#isDestroyed || this.#snapshot.subscriptionError) return
    this.#recordPlan("reset-now", streamInputId)
    this.#clearReconnectTimer()
    this.#emptyCompletions = 0
    this.#openStream()
  }

  /** Something new was asked of a session that had come to its end. */
  followAgain(): void {
    if (this.#isFinished) this.resubscribeNow()
  }

  /** Begins anew, also after an error. */
  refresh(reason: ResetReason, streamInputId = "unknown"): void {
    if (this.#isDestroyed) return
    this.reset(reason, streamInputId)
    this.#openStream()
  }

  /** What is on the screen stays there until the service has told the whole state again. */
  reset(reason: ResetReason = "controller-reset", streamInputId = "unknown"): void {
    if (this.#isDestroyed) return
    this.#options.debugStore?.recordReset(streamInputId, reason)
    const { sessionState, historyCuts } = this.#snapshot
    this.#clearReconnectTimer()
    this.#lastReceivedId = null
    this.#projectedSessionState = null
    this.#historicalMessages = undefined
    this.#materializer.clear()
    if (sessionState) this.#materializer.seedStableMessages(sessionState.messages)
    this.#hasConnectedOnce = false
    this.#emptyCompletions = 0
    this.#connectedAt = null
    this.#publish({ ...initialSnapshot, sessionState, historyCuts })
  }

  destroy(): void {
    this.reset("destroy")
    this.#isDestroyed = true
  }

  #project(next: CodeSessionState, isBootstrap: boolean): void {
    const { historyCuts, sessionState } = this.#snapshot
    const cuts = next.historyCuts ?? []
    const lastKnownTurn = this.#materializer.messages.at(-1)?.turn ?? Infinity
    this.#projectedSessionState = next
    const released = this.#materializer.setLiveMessages(next.messages)
    if (released.length > 0) this.#options.onMessagesReleased(released)
    // Numbers of turns are given again after a cut: one that was made before counts for nothing now.
    const newCuts = sessionState ? findNewHistoryCuts(historyCuts, cuts) : []
    for (const cut of newCuts) {
      this.#materializer.cut(cut)
      this.#options.onHistoryCut(cut)
    }
    this.#render(next, cuts)
    const isBehind = isBootstrap && (next.messages[0]?.turn ?? 0) > lastKnownTurn
    const wasCutBefore = !sessionState && cuts.length > 0 && lastKnownTurn !== Infinity
    const hasHalfAnAnswer = released.some(({ status }) => status === "generating")
    if (isBehind || wasCutBefore || hasHalfAnAnswer) this.#options.onHistoryOutdated()
  }

  #render(state: CodeSessionState, historyCuts = this.#snapshot.historyCuts): void {
    this.#publish({
      sessionState: { ...state, messages: this.#materializer.messages },
      historyCuts
    })
  }

  #planReconnect(streamInputId: string, leastMs = 0): void {
    const livedMs = this.#connectedAt === null ? 0 : Date.now() - this.#connectedAt
    const isEmpty = this.#lastReceivedId === null || livedMs < SHORT_STREAM_MS
    this.#emptyCompletions = isEmpty ? this.#emptyCompletions + 1 : 0
    const pauseMs = computeBackoffDelay(this.#emptyCompletions + 1, { jitter: "equal" })
    const delayMs = Math.max(pauseMs, leastMs)
    this.#clearReconnectTimer()
    this.#recordPlan(`reset-after-${delayMs}`, streamInputId)
    const timer = setTimeout(() => {
      this.#cancelScheduledReset = null
      this.#openStream()
    }, delayMs)
    this.#cancelScheduledReset = () => clearTimeout(timer)
    this.#publish({ isReconnecting: true })
  }

  #recordPlan(plan: string, streamInputId: string): void {
    const resumeFromId = this.#resumeFromId
    this.#options.debugStore?.recordReconnectPlan(streamInputId, {
      plan,
      resumeFromId,
      lastReceivedId: this.#lastReceivedId,
      nextResumeCursor: resumeFromId
    })
  }

  #clearReconnectTimer(): void {
    this.#cancelScheduledReset?.()
    this.#cancelScheduledReset = null
  }

  #publish(change: Partial<SessionSubscriptionSnapshot>): void {
    const next = { ...this.#snapshot, ...change }
    const { isReconnecting, subscriptionError, sessionState, historyCuts } = next
    const known = this.#snapshot
    if (
      isReconnecting === known.isReconnecting &&
      subscriptionError === known.subscriptionError &&
      sessionState === known.sessionState &&
      historyCuts === known.historyCuts
    ) {
      return
    }
    this.#snapshot = next
    this.#options.debugStore?.updateLatest({ isReconnecting, subscriptionError })
    this.#listeners.tell()
  }
}

/** An answer that was read while it was written shows anew once it is complete. */
const showTheSame = (
  shown: readonly SessionMessage[],
  messages: readonly SessionMessage[]
): boolean =>
  haveSameMaterializedMessageCreatedAt(shown, messages) &&
  shown.every(({ status }, index) => status === messages[index]!.status)
