import type { ChatError } from "#shared/records/chat/index.ts"
import type { ChatHttpErrorResponse } from "./readHttpError.ts"

export const chatErrorCategories = [
  "network",
  "offline",
  "rate_limit",
  "payment_required",
  "authentication",
  "server_error",
  /** The service has understood the request and does not do what it asks. */
  "refused",
  /** The answer works on this computer, and can't reach it any more. */
  "computer"
] as const

export type ChatErrorCategory = (typeof chatErrorCategories)[number]

export interface ChatRequestErrorFields {
  readonly category: ChatErrorCategory
  /** Null when no answer came. */
  readonly httpCode?: number | null
  /** One of `ChatErrorCodes`, or one that came later. */
  readonly internalCode?: number | null
  /** Of a network error: whether it was the request that got lost, or the reply. */
  readonly phase?: "request" | "stream"
  readonly body?: ChatError
  readonly response?: ChatHttpErrorResponse
  readonly retryAfterSeconds?: number | null
  readonly cause?: unknown
}

/** A chat request that has come to nothing, or to half of an answer. */
export class ChatRequestError extends Error {
  override readonly name = "ChatRequestError"
  readonly category: ChatErrorCategory
  readonly httpCode: number | null
  readonly internalCode: number | null
  readonly phase: "request" | "stream"
  readonly response: ChatHttpErrorResponse | null
  /** From when on the service takes the request again, if it has said so. */
  readonly retryAt: Date | null
  /** As the errors of the service's procedures carry it. */
  readonly data: ChatRequestErrorData

  constructor(fields: ChatRequestErrorFields) {
    const { body = {}, category, cause, retryAfterSeconds = null } = fields
    super(body.detail ?? `A chat request failed: ${category}`, { cause })
    this.category = category
    this.httpCode = fields.httpCode ?? null
    this.internalCode = fields.internalCode ?? body.code ?? null
    this.phase = fields.phase ?? "stream"
    this.response = fields.response ?? null
    this.retryAt =
      retryAfterSeconds === null ? null : new Date(Date.now() + 1000 * retryAfterSeconds)
    this.data =
      category === "rate_limit"
        ? { code: "TOO_MANY_REQUESTS", rateLimit: { retryAfterSeconds } }
        : {}
  }
}

interface ChatRequestErrorData {
  readonly code?: string
  readonly rateLimit?: { readonly retryAfterSeconds: number | null }
}
