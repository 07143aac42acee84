/*
 * Keeps a workspace's session going over connections that come and go. `start` hooks up the files
 * layer, starts it and then connects; frames then pass through `#handleFrame` to the exchange,
 * whose own frames leave over whichever connection is current. `#phase` steers it all: connecting
 * leads to open, open and reconnecting alternate, and closed is the end. Attempts and timers share
 * it, so work that outlives its phase can tell that it is no longer wanted.
 */
import type { LocalBridgeState } from "#shared/desktop/computer-access/folderAccess.ts"
import { computeBackoffDelay } from "#shared/helpers/retry/index.ts"
import { LOCAL_BRIDGE_CLOSE_CODES } from "#shared/service/local-bridge/localBridge.ts"
import type { FilesLayerProcessTransport } from "../../files-layer-host/index.ts"
import { readFrame } from "../frames/readFrame.ts"
import { FINAL_CLOSE_CODES, LOCAL_BRIDGE_TIMING, type LocalBridgeTiming } from "../limits.ts"
import { classifyConnectFailure } from "../socket/classifyConnectFailure.ts"
import type { LocalBridgeConnection } from "../socket/connectLocalBridgeSocket.ts"
import { LocalBridgeOpenError } from "../socket/LocalBridgeOpenError.ts"
import { type Connect, ConnectAttempts } from "./ConnectAttempts.ts"
import { FrameExchange } from "./FrameExchange.ts"
import type { SessionEnded, SessionOwner } from "./sessionEvents.ts"
import { Timers } from "./Timers.ts"

export type SessionFilesLayer = Pick<
  FilesLayerProcessTransport,
  "start" | "send" | "close" | "onmessage"
>

export interface SessionOptions extends SessionOwner {
  readonly connect: Connect
  /** Starts and closes with the session. */
  readonly filesLayer: SessionFilesLayer
  /** Null for a draft, until it becomes a chat or the workspace names one. */
  readonly chatId: string | null
  readonly timing?: LocalBridgeTiming
}

/**
 * `#finish` fills in null for whatever is left out besides the reason.
 */
type End = Pick<SessionEnded, "reason"> & Partial<SessionEnded>

/**
 * Connects a workspace in the cloud with the files layer, for as long as the workspace needs it. `FrameExchange`
 * has the messages, this the connection's life. "Pod" is the workspace's machine.
 */
export class LocalBridgeDesktopSession {
  readonly #options: SessionOptions
  readonly #timing: LocalBridgeTiming
  readonly #timers = new Timers()
  readonly #attempts: ConnectAttempts
  readonly #exchange: FrameExchange
  readonly #opened = Promise.withResolvers<void>()
  #phase: "connecting" | "open" | "reconnecting" | "closed" = "connecting"
  #connection: LocalBridgeConnection | null = null
  #chatId: string | null
  #lastFrameAt = performance.now()
  /**
   * Traffic frames don't move this one, only `#lastFrameAt`: a living line doesn't prove a living
   * workspace.
   */
  #lastPodFrameAt = performance.now()

  constructor(options: SessionOptions) {
    const { connect, filesLayer, chatId, timing = LOCAL_BRIDGE_TIMING } = options
    this.#options = options
    this.#timing = timing
    this.#chatId = chatId
    this.#attempts = new ConnectAttempts({
      connect,
      onFrame: (text) => this.#handleFrame(text),
      onClose: (closeCode) => this.#handleClose(closeCode),
      backoff: timing.reconnectBackoff,
      timers: this.#timers
    })
    this.#exchange = new FrameExchange({
      // The files layer answers itself what it can't serve.
      deliver: (message) => void filesLayer.send(message).catch(() => {}),
      onEnd: () => this.#finish("ended", { reason: "pod_ended" }),
      // False without a connection, which leaves the frame queued as unsent.
      send: (text) => this.#connection?.send(text) ?? false,
      isOpen: () => this.#phase === "open",
      timing,
      timers: this.#timers
    })
  }

  /** Resolves when both the workspace and the files layer can be reached. */
  async start(): Promise<void> {
    const { filesLayer } = this.#options
    // Comes before the layer's start, so that its first message finds a receiver.
    Object.assign(filesLayer, {
      onmessage: (message) => this.#exchange.receiveFromFilesLayer(message)
    } satisfies Pick<SessionFilesLayer, "onmessage">)
    // Covers the files layer's start as well as the attempts. After 120,000 ms by default, `start`
    // rejects with the latest failure, or with `connect_timeout` if no attempt has failed by then.
    this.#timers.set("grace", this.#timing.reconnectGraceMs, () =>
      this.#failStarting(this.#attempts.lastFailure)
    )
    // Not awaited, since the grace timer has to be able to reject `#opened` while an attempt
    // hangs.
    void this.#open()
    await this.#opened.promise
  }

  /** The workspace's own word counts while nobody else has named the chat. */
  get chatId(): string | null {
    return this.#chatId
  }

  /** The draft has become this chat. */
  assignChat(chatId: string): void {
    // From now on a numbered frame that names another chat ends the session.
    this.#chatId = chatId
  }

  /** For good, and without a word to the owner. */
  close(): void {
    if (this.#phase === "closed") return
    this.#phase = "closed"
    this.#timers.stop()
    // The retry timer is stopped, so a waiting attempt would wait on; once woken, it finds that no
    // connection is wanted and gives null.
    this.#attempts.wake()
    this.#connection?.close()
    this.#connection = null
    this.#options.filesLayer.close().catch(() => {})
    // Has no effect when `#opened` is settled already, be it by success or by the error of
    // `#failStarting`.
    this.#opened.reject(new LocalBridgeOpenError({ reason: "closed_before_ready" }))
  }

  async #open(): Promise<void> {
    try {
      // Once the workspace finds this computer, its calls come, and there is somebody to take them.
      await this.#options.filesLayer.start()
    } catch (cause) {
      this.#failStarting(new LocalBridgeOpenError({ reason: "files_layer_failed", cause }))
      return
    }
    const isWanted = () => this.#phase === "connecting"
    const outcome = await this.#attempts.tryConnecting({ isWanted })
    // The phase is no longer `connecting`, so `close` has already settled `#opened`.
    if (!outcome) return
    if ("refusal" in outcome) {
      this.#failStarting(outcome.refusal)
      return
    }
    this.#connection = outcome.connection
    this.#timers.clear("grace")
    this.#timers.repeat("heartbeat", this.#timing.heartbeatMs, () => this.#beat())
    // Counts afresh: a connection that took 100 s would otherwise leave the workspace only 50 of
    // its 150 s.
    this.#lastPodFrameAt = performance.now()
    this.#watchPodSilence()
    this.#options.onSessionEvent({ kind: "connected", ...this.#attempts.summary })
    this.#becomeOpen()
    // Messages that the files layer gave before this were only queued, because nothing is flushed
    // until the phase is `open`.
    this.#exchange.flushOutgoing()
    this.#opened.resolve()
  }

  #failStarting(error: unknown): void {
    if (this.#phase !== "connecting") return
    // Comes before `close`, whose own rejection would otherwise hide the real error.
    this.#opened.reject(error)
    this.close()
    const failure = classifyConnectFailure(error)
    this.#options.onSessionEvent({ kind: "open_failed", failure, ...this.#attempts.summary })
  }

  #becomeOpen(): void {
    this.#phase = "open"
    // After an outage of 60 s the old time would make the silence timer due at once.
    this.#lastFrameAt = performance.now()
    this.#watchSocketSilence()
    this.#options.onStateChange("connected")
  }

  #handleFrame(text: string): void {
    if (this.#phase === "closed") return
    this.#lastFrameAt = performance.now()
    const frame = readFrame(text)
    if (frame.kind === "traffic") return
    this.#lastPodFrameAt = this.#lastFrameAt
    if (frame.kind === "heartbeat") {
      this.#exchange.confirmFromPod(frame.lastSeq)
      return
    }
    const { chatId } = frame
    // A frame without a chat fails too. For a draft, the first named frame decides the chat that
    // later ones must match.
    if (chatId === null || (this.#chatId !== null && this.#chatId !== chatId)) {
      this.#finish("failed", { reason: "chat_mismatch" })
      return
    }
    this.#chatId = chatId
    this.#exchange.acceptNumbered(frame)
  }

  /**
   * When the last frame is lost, no later one shows it: the workspace is asked now and then. Not while it is
   * silent, since a large frame may fill the line, and would come twice.
   */
  #beat(): void {
    const silenceMs = performance.now() - this.#lastPodFrameAt
    if (silenceMs < this.#timing.heartbeatMs) this.#exchange.askForMissingFrames()
  }

  #handleClose(closeCode: number): void {
    // Already null when the silence timer gave the connection up, so its late close isn't counted
    // as a second loss.
    if (!this.#connection) return
    this.#connection = null
    if (FINAL_CLOSE_CODES.has(closeCode)) {
      this.#finish("failed", { reason: "final_close_code", closeCode })
    } else {
      this.#options.onSessionEvent({ kind: "dropped", cause: "socket_closed", closeCode })
      const isRestart = closeCode === LOCAL_BRIDGE_CLOSE_CODES.SERVICE_RESTART
      // Only a service restart delays the first attempt; after other losses it is made at once.
      this.#startReconnecting(isRestart ? computeBackoffDelay(1, this.#timing.restartBackoff) : 0)
    }
  }

  #watchSocketSilence(): void {
    const { socketSilenceMs } = this.#timing
    // Frames don't reset the timer, it catches up when it fires. Set at 0 for 20,000 ms with the
    // last frame at 15,000, it finds 5,000 ms of silence and waits another 15,000.
    const leftMs = this.#lastFrameAt + socketSilenceMs - performance.now()
    this.#timers.set("socketSilence", leftMs, () => {
      if (performance.now() - this.#lastFrameAt < socketSilenceMs) {
        this.#watchSocketSilence()
        return
      }
      this.#connection?.terminate()
      this.#connection = null
      this.#options.onSessionEvent({ kind: "dropped", cause: "socket_silent", closeCode: null })
      this.#startReconnecting(0)
    })
  }

  /**
   * Keeps running while the session reconnects.
   */
  #watchPodSilence(): void {
    const { podSilenceMs } = this.#timing
    const leftMs = this.#lastPodFrameAt + podSilenceMs - performance.now()
    this.#timers.set("podSilence", leftMs, () => {
      if (performance.now() - this.#lastPodFrameAt < podSilenceMs) this.#watchPodSilence()
      else this.#finish("ended", { reason: "pod_silent" })
    })
  }

  #startReconnecting(delayMs: number): void {
    // The owner may have closed the session when it heard of the loss.
    if (this.#phase === "closed") return
    this.#phase = "reconnecting"
    this.#timers.clear("socketSilence")
    this.#timers.clear("flush")
    // A socket that was silent for 20 s has used up that much of the 120 s, and 100 are left.
    const graceLeftMs = this.#lastFrameAt + this.#timing.reconnectGraceMs - performance.now()
    this.#timers.set("grace", graceLeftMs, () =>
      this.#finish("failed", {
        reason: "reconnect_grace_expired",
        lastAttempt: classifyConnectFailure(this.#attempts.lastFailure)
      })
    )
    // A connection regained within 3,000 ms clears this, and the owner never hears "reconnecting".
    this.#timers.set("notice", this.#timing.reconnectingNoticeMs, () =>
      this.#options.onStateChange("reconnecting")
    )
    void this.#reconnect(delayMs)
  }

  async #reconnect(delayMs: number): Promise<void> {
    const isWanted = () => this.#phase === "reconnecting"
    const outcome = await this.#attempts.tryConnecting({ isWanted, delayMs })
    if (!outcome) return
    if ("refusal" in outcome) {
      const lastAttempt = classifyConnectFailure(outcome.refusal)
      this.#finish("failed", { reason: "reconnect_refused", lastAttempt })
    } else this.#resume(outcome.connection)
  }

  #resume(connection: LocalBridgeConnection): void {
    this.#connection = connection
    this.#timers.clear("grace")
    this.#timers.clear("notice")
    this.#becomeOpen()
    // The phase must be `open` by now, or the resending below would stop short. The request goes
    // first, ahead of a queue that may fill the budget.
    this.#exchange.askForMissingFrames()
    this.#exchange.sendUnconfirmedAgain()
  }

  #finish(
    state: Extract<LocalBridgeState, "ended" | "failed">,
    { reason, closeCode = null, lastAttempt = null }: End
  ): void {
    if (this.#phase === "closed") return
    // Closes before it tells the owner, so a `close` called from either callback does nothing.
    this.close()
    const { summary } = this.#attempts
    this.#options.onSessionEvent({ kind: "ended", reason, closeCode, lastAttempt, ...summary })
    this.#options.onStateChange(state)
  }
}
