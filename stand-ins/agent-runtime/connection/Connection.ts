import { ndJsonStream, type AnyMessage } from "@agentclientprotocol/sdk"
import { appServerMethods, type AppServerMethod } from "#shared/desktop/agent-runtime/methods.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { Channel } from "./Channel.ts"
import { RequestFailed } from "./RequestFailed.ts"

/** Answers a request whose parameters have been checked. What it throws becomes the error answer. */
export type AnswerRequest = (method: AppServerMethod, params: unknown, channel: Channel) => unknown

/** The app at the other end of the pipes: JSON-RPC, one message a line. */
export class Connection {
  /** By id; the pipes themselves have none. */
  readonly channels = new Map<string | undefined, Channel>()
  readonly #stream: ReturnType<typeof ndJsonStream>
  readonly #output: WritableStreamDefaultWriter<AnyMessage>
  readonly #answer: AnswerRequest

  constructor(
    output: WritableStream<Uint8Array>,
    input: ReadableStream<Uint8Array>,
    answer: AnswerRequest
  ) {
    // A message can hold a picture.
    this.#stream = ndJsonStream(output, input, { maxMessageBytes: 256 * 1024 * 1024 })
    this.#output = this.#stream.writable.getWriter()
    this.#answer = answer
    this.open(undefined, "any")
  }

  /** Ends with the input. */
  async run(): Promise<void> {
    for await (const message of this.#stream.readable) this.#take(message)
  }

  open(id: string | undefined, purpose: Channel["purpose"]): Channel {
    const channel = new Channel(id, purpose, (message) => {
      // Nobody is left to hear what can no longer be written.
      this.#output.write({ jsonrpc: "2.0", ...message } as AnyMessage).catch(() => {})
    })
    // What the app said of itself holds for all its channels, until one says something else.
    const known = this.channels.get(undefined)?.options
    if (known) channel.introduce(known)
    this.channels.set(id, channel)
    return channel
  }

  close(channel: Channel): void {
    this.channels.delete(channel.id)
    channel.close()
  }

  #take(message: unknown): void {
    if (!isRecord(message)) return
    const channel = this.channels.get(message["channelId"] as string | undefined)
    const { id, method } = message
    if (typeof method !== "string") channel?.settle({ id, ...message })
    else if (id !== undefined && channel) this.#takeRequest(id, method, message["params"], channel)
    else if (id !== undefined) {
      const error = { code: "not_found", message: "No such channel", data: {} }
      this.channels.get(undefined)?.answer(id, { error })
    }
  }

  /** Answers at once whatever needs no waiting, so that nothing comes between a state and its answer. */
  #takeRequest(id: unknown, method: string, params: unknown, channel: Channel): void {
    const refuse = (error: unknown) => channel.answer(id, { error: errorAnswer(error) })
    try {
      const result = this.#answer(...readRequest(method, params ?? {}, channel), channel)
      if (result instanceof Promise) {
        result.then((value: unknown) => channel.answer(id, { result: value ?? {} }), refuse)
      } else channel.answer(id, { result: result ?? {} })
    } catch (error) {
      refuse(error)
    }
  }
}

function readRequest(
  method: string,
  params: unknown,
  channel: Channel
): [AppServerMethod, unknown] {
  if (!isMethod(method)) throw new RequestFailed("method_not_found", `No method "${method}"`)
  if (!channel.options && !beforeHandshake.has(method)) {
    throw new RequestFailed("not_initialized", 'The connection begins with "initialize"')
  }
  const read = appServerMethods[method].params.safeParse(params)
  if (read.success) return [method, read.data]
  const issues = read.error.issues.map(({ path, message }) => ({ path: path.join("."), message }))
  const text = issues
    .map(({ path, message }) => (path ? `${path}: ${message}` : message))
    .join("; ")
  throw new RequestFailed("invalid_params", text, { issues, errorCount: issues.length })
}

const isMethod = (method: string): method is AppServerMethod =>
  Object.hasOwn(appServerMethods, method)

const beforeHandshake: ReadonlySet<AppServerMethod> = new Set([
  "initialize",
  "channel/open",
  "channel/close"
])

/** Whatever has a code and data is a refusal; anything else a fault of the runtime's own. */
function errorAnswer(error: unknown): Readonly<Record<string, unknown>> {
  if (error instanceof Error && "code" in error && "data" in error) {
    const { code, message, data } = error
    return { code, message, data }
  }
  const message = error instanceof Error ? error.message : "The runtime has failed"
  const exceptionType = error instanceof Error ? error.name : typeof error
  return { code: "internal_error", message, data: { exceptionType } }
}
