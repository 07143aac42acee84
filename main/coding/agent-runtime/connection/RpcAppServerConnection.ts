/*
 * Speaks JSON-RPC with a runtime over a transport, in both directions. Requests of the app wait in
 * a map by id until their answer comes, while requests of the runtime go to an answerer by method
 * and notifications go to the listeners. There are two ways to the end, `#fail` for a fault and
 * `#end` for an intended close; both reject what still waits, abort running tools and stop
 * following the credentials. Only a fault is told to the error listeners. `initialize` comes
 * first, because invalidated credentials are passed on only once the runtime has introduced
 * itself.
 */
import type { z } from "zod"
import {
  connectionMethods,
  InitializeResponseSchema
} from "#shared/desktop/agent-runtime/connection.ts"
import type { AppServerMethod, ParamsOf } from "#shared/desktop/agent-runtime/methods.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import { AppServerEnded } from "../transport/AppServerEnded.ts"
import type { AppServerTransport, JsonRpcMessage } from "../transport/AppServerTransport.ts"
import { ClientToolCalls } from "./ClientToolCalls.ts"
import { AppServerConnectionError, AppServerResponseError } from "./failures.ts"
import {
  answerClientTool,
  answerClientToolPermission,
  answerCredentials,
  answerWith,
  unknownRequest,
  type RequestAnswerer,
  type RequestError
} from "./requestAnswers.ts"
import type { AppServerStartOptions } from "./startOptions.ts"

type RequestId = string | number

/** What the runtime tells without being asked. */
export interface AppServerNotification {
  readonly type: "notification"
  readonly method: string
  readonly params: unknown
}

type MessageListener = (notification: AppServerNotification) => Promise<void> | void
type ErrorListener = (failure: AppServerConnectionError) => void

/**
 * The two ends of the promise that `request` has returned.
 */
interface PendingRequest {
  readonly succeed: (result: unknown) => void
  readonly fail: (failure: unknown) => void
}

/** What a runtime tells of itself at the start. */
export type AppServerInfo = z.infer<typeof InitializeResponseSchema>

const logger = getLogger("agent-runtime")

/**
 * One connection with a runtime. The first failure ends it for everybody who uses it, and the runtime
 * with it: whoever needs another one asks the pool.
 */
export class RpcAppServerConnection {
  readonly #transport: AppServerTransport
  readonly #options: AppServerStartOptions
  /**
   * An entry leaves when its answer comes, when sending fails, or when the connection ends.
   */
  readonly #pending = new Map<RequestId, PendingRequest>()
  readonly #messageListeners = new Set<MessageListener>()
  readonly #errorListeners = new Set<ErrorListener>()
  /** By method. */
  readonly #answerers: Map<string, RequestAnswerer>
  readonly #clientTools: ClientToolCalls
  #stopFollowingCredentials: (() => void) | undefined
  /**
   * Null until `initialize` has its answer, unless the constructor was given one.
   */
  #server: AppServerInfo | null
  #nextRequest = 0
  /**
   * Set by an intended end only. After a failure it stays false, so `close` still closes the
   * transport then.
   */
  #isClosed = false
  #failure: AppServerConnectionError | null = null

  /** `server` is known when another connection with the same process has asked it. */
  constructor(
    transport: AppServerTransport,
    options: AppServerStartOptions,
    server: AppServerInfo | null = null
  ) {
    const { clientToolExecutor, platformCredentials } = options
    this.#transport = transport
    this.#options = options
    this.#server = server
    this.#clientTools = new ClientToolCalls(clientToolExecutor)
    this.#answerers = new Map([
      ["platformCredentials/resolve", answerCredentials(platformCredentials)],
      ["clientTool/call", answerClientTool(this.#clientTools)],
      ["clientTool/resolvePermission", answerClientToolPermission(this.#clientTools)]
    ])
    this.#stopFollowingCredentials = platformCredentials?.onInvalidated(() =>
      this.#forgetCredentials()
    )
    // Comes last, since a message or an end may use any of the fields set above.
    transport.listen({
      onMessage: (message) => this.#receive(message),
      onEnd: (reason) => void this.#fail(reason)
    })
  }

  /** Introduces the app to the runtime. */
  async initialize(): Promise<AppServerInfo> {
    // The schema picks what the runtime is told. The options also hold things of the app's own,
    // such as the tool executor, which must not be sent.
    const params = connectionMethods.initialize.params.parse(this.#options)
    // With a `server` from the constructor or an earlier call, nothing is sent.
    this.#server ??= await this.requestParsed("initialize", params, InitializeResponseSchema)
    return this.#server
  }

  /** Throws when the connection has ended; nothing is sent then. */
  request<Method extends AppServerMethod>(
    method: Method,
    params?: ParamsOf<Method>
  ): Promise<unknown> {
    // Thrown at once and not as a rejected promise, so a `.catch` on the result doesn't see it. A
    // failure goes before the plain message of a close.
    if (this.#failure || this.#isClosed) throw this.#failure ?? closed()
    const id = `client-${this.#nextRequest++}`
    return new Promise((succeed, fail) => {
      // Stored before sending, so that even an immediate answer finds its request.
      this.#pending.set(id, { succeed, fail })
      try {
        this.#transport.send({ jsonrpc: "2.0", id, method, params: params ?? {} })
      } catch (error) {
        // Only this request fails and the connection goes on. That is the case for parameters that
        // JSON can't hold, such as a bigint. If the runtime has just ended, the caller gets the
        // same kind of error as after the end is known.
        this.#pending.delete(id)
        fail(error instanceof AppServerEnded ? toConnectionError(error) : error)
      }
    })
  }

  /** An answer that does not fit ends the connection: app and runtime don't speak the same language. */
  async requestParsed<Method extends AppServerMethod, Schema extends z.ZodType>(
    method: Method,
    params: ParamsOf<Method>,
    schema: Schema
  ): Promise<z.infer<Schema>> {
    const result = schema.safeParse(await this.request(method, params))
    if (result.success) return result.data
    const message = `App server returned an invalid ${method} response`
    // `#fail` gives back the first failure. If the connection had already failed for another
    // reason, the caller gets that one and not this message.
    throw this.#fail(new AppServerConnectionError({ message, cause: result.error }))
  }

  respond(id: RequestId, result: unknown): void {
    // JSON leaves out a field that is undefined, and the answer would then have neither result nor
    // error.
    this.#transport.send({ jsonrpc: "2.0", id, result: result ?? null })
  }

  respondError(id: RequestId, error: RequestError): void {
    this.#transport.send({ jsonrpc: "2.0", id, error })
  }

  /** Answers what the runtime asks with this method, until the returned function is called. */
  answerRequests(method: string, answer: (params: unknown) => Promise<unknown>): () => void {
    const answerer = answerWith(method, answer)
    // Replaces whoever answered this method before, the answerers from the constructor included.
    this.#answerers.set(method, answerer)
    return () => {
      // A later answerer may have taken the method over, and an old stop function must not remove
      // that one.
      if (this.#answerers.get(method) === answerer) this.#answerers.delete(method)
    }
  }

  onMessage(listener: MessageListener): () => void {
    // A set: the same function added twice is told once, and one call of either stop function
    // removes it.
    this.#messageListeners.add(listener)
    return () => this.#messageListeners.delete(listener)
  }

  onError(listener: ErrorListener): () => void {
    this.#errorListeners.add(listener)
    return () => this.#errorListeners.delete(listener)
  }

  isOpen(): boolean {
    return !this.#isClosed && !this.#failure && this.#transport.isOpen()
  }

  /** As the runtime knows itself: it may have been started through another program. */
  processId(): number | undefined {
    return this.#server?.processId
  }

  /** What the runtime has told of itself; null before it was asked. */
  server(): AppServerInfo | null {
    return this.#server
  }

  stderr(): string {
    return this.#transport.stderr()
  }

  sessionStatesDeclared(): boolean {
    return this.#options.watchSessionStates === true
  }

  async close(): Promise<void> {
    // Ends before the transport closes, so requests that the runtime still sends on its way out
    // find the connection closed and are not carried out.
    this.#end()
    await this.#transport.close()
  }

  /** For a quit that can't wait. */
  killSync(): void {
    if (this.#isClosed) return
    this.#end()
    this.#transport.killSync()
  }

  #end(): void {
    if (this.#isClosed) return
    this.#isClosed = true
    this.#letGo()
    // After a failure the map is already empty, so nobody is rejected twice.
    this.#failPending(this.#failure ?? closed())
  }

  #letGo(): void {
    this.#clientTools.close()
    this.#stopFollowingCredentials?.()
    // Both a failure and a later close come through here; the credentials are let go only once.
    this.#stopFollowingCredentials = undefined
  }

  #failPending(failure: Error): void {
    const requests = [...this.#pending.values()]
    // Emptied first, so an answer that comes later finds no request.
    this.#pending.clear()
    for (const { fail } of requests) fail(failure)
  }

  /** The first failure counts. */
  #fail(reason: unknown): AppServerConnectionError {
    // Whoever comes later gets the same error object, whatever their own reason was. One broken
    // answer and the end of the process that follows it count as one failure.
    if (this.#failure) return this.#failure
    const stderr = this.#transport.stderr()
    const failure = new AppServerConnectionError({
      message: reason instanceof Error ? reason.message : "App server connection failed",
      cause: reason instanceof AppServerConnectionError ? reason.cause : reason,
      ...(stderr && { stderr })
    })
    // From here on `isOpen` is false and `request` throws, which the listeners below can rely on.
    this.#failure = failure
    this.#letGo()
    this.#failPending(failure)
    // The end of the transport after an intended close is expected: no listener is told.
    if (this.#isClosed) return failure
    for (const listener of this.#errorListeners) {
      try {
        listener(failure)
      } catch (error) {
        logger.warn("A listener failed at the end of a connection", { error })
      }
    }
    this.#transport.killSync()
    return failure
  }

  #receive(message: JsonRpcMessage): void {
    const { id, method, params } = message
    // Without a method it is an answer, with a method but no id a notification, and with both a
    // request that wants an answer.
    if (method === undefined) this.#takeAnswer(message)
    else if (id === undefined) this.#tell({ type: "notification", method, params })
    // Whoever can't hear the answer may not have anything done.
    else if (this.isOpen()) void this.#answer(id, method, params)
  }

  #takeAnswer({ error, id, result }: JsonRpcMessage): void {
    if (id === undefined) return
    // An answer may come twice, or to somebody who has given up.
    const request = this.#pending.get(id)
    // A second answer with the same id finds nothing here and has no effect.
    this.#pending.delete(id)
    // An `error` of null counts as success, as some send both fields.
    if (error === undefined || error === null) request?.succeed(result)
    else request?.fail(toResponseError(error))
  }

  #tell(notification: AppServerNotification): void {
    // The running tool is stopped before the listeners hear of it. They get this notification like
    // the others.
    if (notification.method === "clientTool/cancelled" && isRecord(notification.params)) {
      this.#clientTools.cancel(String(notification.params["callId"]))
    }
    for (const listener of this.#messageListeners) {
      try {
        // Catches a promise that rejects, and the `catch` below a listener that throws. Either way
        // the next listener is still told. Nothing waits for the promise, so slow listeners don't
        // hold up later messages.
        listener(notification)?.catch((error: unknown) => logListenerFailure(notification, error))
      } catch (error) {
        logListenerFailure(notification, error)
      }
    }
  }

  async #answer(id: RequestId, method: string, params: unknown): Promise<void> {
    const { answer, subject } = this.#answerers.get(method) ?? unknownRequest(method)
    // Answerers turn their own failures into an `error` reply: this line stands outside the `try`.
    const reply = await answer(params)
    // The connection may have ended while the answer was being made.
    if (!this.isOpen()) return
    try {
      if ("error" in reply) this.respondError(id, reply.error)
      else this.respond(id, reply.result)
    } catch (cause) {
      // The runtime would go on waiting for an answer that couldn't be sent, so the connection
      // ends.
      this.#fail(new Error(`Failed to answer ${subject} request`, { cause }))
    }
  }

  /** The runtime asks again when it needs others. */
  #forgetCredentials(): void {
    // The check also keeps `request` from throwing here: the `.catch` below sees rejections only.
    if (!this.#server || !this.isOpen()) return
    const audience = this.#options.platformCredentials?.audience
    this.request("platformCredentials/invalidate", { audience }).catch((error: unknown) =>
      logger.warn("The runtime keeps credentials that hold no longer", { error })
    )
  }
}

const closed = () => new AppServerConnectionError({ message: "App server connection closed" })

/** The runtime has just ended, and the connection hears of it in a moment. */
const toConnectionError = (cause: AppServerEnded): AppServerConnectionError =>
  new AppServerConnectionError({ message: cause.message, cause })

/**
 * Takes over only fields of the expected type. A numeric code such as -32601 becomes
 * "internal_error", and an error that is no object gets all three defaults.
 */
const toResponseError = (error: unknown): AppServerResponseError => {
  const { code, data, message } = isRecord(error) ? error : {}
  return new AppServerResponseError(
    typeof code === "string" ? code : "internal_error",
    typeof message === "string" ? message : "App server refused the request",
    isRecord(data) ? data : {}
  )
}

const logListenerFailure = ({ method }: AppServerNotification, error: unknown): void =>
  logger.warn(`A listener failed at ${method}`, { error })
