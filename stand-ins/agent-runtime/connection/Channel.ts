import { randomUUID } from "node:crypto"
import type { z } from "zod"
import type { appRequests } from "#shared/desktop/agent-runtime/appRequests.ts"
import type { ParamsOf } from "#shared/desktop/agent-runtime/methods.ts"
import type { notifications } from "#shared/desktop/agent-runtime/notifications.ts"

export type Notification = keyof typeof notifications
export type NotificationParams<Method extends Notification> = z.input<
  (typeof notifications)[Method]
>
type AppRequest = keyof typeof appRequests

/** One of the app's connections to this process; several share its pipes. */
export class Channel {
  /** Absent for the pipes themselves, which are a connection of their own. */
  readonly id: string | undefined
  readonly purpose: "catalogue" | "session" | "any"
  /** What the app has told of itself: nothing before its handshake. */
  options: ParamsOf<"initialize"> | undefined
  /** What it hears of beside its own sessions. */
  readonly follows = new Set<"states" | "leases" | "storage">()
  readonly #send: (message: Readonly<Record<string, unknown>>) => void
  readonly #asked = new Map<string, PromiseWithResolvers<unknown>>()

  constructor(
    id: string | undefined,
    purpose: Channel["purpose"],
    send: (message: Readonly<Record<string, unknown>>) => void
  ) {
    this.id = id
    this.purpose = purpose
    this.#send = (message) => send(id === undefined ? message : { ...message, channelId: id })
  }

  /** Takes what the app tells of itself. */
  introduce(options: ParamsOf<"initialize">): void {
    this.options = options
    if (options.watchSessionStates) this.follows.add("states")
  }

  notify<Method extends Notification>(method: Method, params: NotificationParams<Method>): void {
    this.#send({ method, params })
  }

  answer(id: unknown, answer: { readonly result: unknown } | { readonly error: unknown }): void {
    this.#send({ id, ...answer })
  }

  /** Rejects with what the app answers instead, or when the connection ends first. */
  async ask<Method extends AppRequest>(
    method: Method,
    params: z.input<(typeof appRequests)[Method]["params"]>,
    signal?: AbortSignal
  ): Promise<unknown> {
    signal?.throwIfAborted()
    const id = randomUUID()
    const asked = Promise.withResolvers<unknown>()
    const stop = () => asked.reject(signal?.reason)
    this.#asked.set(id, asked)
    signal?.addEventListener("abort", stop, { once: true })
    this.#send({ id, method, params })
    try {
      return await asked.promise
    } finally {
      signal?.removeEventListener("abort", stop)
      this.#asked.delete(id)
    }
  }

  /** Takes the app's answer to a question of this channel. */
  settle(message: {
    readonly id: unknown
    readonly result?: unknown
    readonly error?: unknown
  }): void {
    const asked = this.#asked.get(String(message.id))
    if (message.error === undefined) asked?.resolve(message.result)
    else asked?.reject(new Error(readMessage(message.error), { cause: message.error }))
  }

  close(): void {
    for (const { reject } of this.#asked.values()) reject(new Error("The connection has ended."))
  }
}

const readMessage = (error: unknown): string =>
  typeof error === "object" && error !== null && "message" in error
    ? String(error.message)
    : "The app refused."
