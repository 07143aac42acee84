/*
 * Turns the params of a request from the runtime into either a result or an error, with one
 * answerer for each kind of question. The answerers that have a schema check the params first and
 * refuse with `invalid_params` before the broker or the tool calls are reached. Later failures are
 * told in different ways: a broker that throws still yields a result, with the status
 * `unavailable`, while a failure under `answerWith` becomes an error.
 */
import {
  ClientToolCallSchema,
  ClientToolResolvePermissionSchema,
  PlatformCredentialsResolveParamsSchema,
  PlatformCredentialsResolveResponseSchema
} from "#shared/desktop/agent-runtime/appRequests.ts"
import type { AppServerErrorCode } from "#shared/desktop/agent-runtime/errorCodes.ts"
import type { ClientToolCalls } from "./ClientToolCalls.ts"
import { AppServerResponseError } from "./failures.ts"
import type { CredentialBroker } from "./startOptions.ts"

export interface RequestError {
  readonly code: string
  readonly message: string
  readonly data?: Readonly<Record<string, unknown>>
}

/**
 * Tell the two apart by which key is present, since a `result` may itself be undefined.
 */
export type RequestAnswer = { readonly result: unknown } | { readonly error: RequestError }

/** Answers one kind of question that the runtime asks the app. Never fails. */
export interface RequestAnswerer {
  /** What the question is called when its answer does not get through. */
  readonly subject: string
  readonly answer: (params: unknown) => Promise<RequestAnswer>
}

const refusal = (code: AppServerErrorCode, message: string): RequestAnswer => ({
  error: { code, message }
})

export const answerCredentials = (broker: CredentialBroker | undefined): RequestAnswerer => ({
  subject: "platform credential",
  async answer(params) {
    const request = PlatformCredentialsResolveParamsSchema.safeParse(params)
    if (!request.success) return refusal("invalid_params", "Invalid platform credential request")
    try {
      // Without a broker the outcome is undefined and is put to the same check as a broker's
      // answer.
      const outcome = await broker?.resolve(request.data)
      const credentials = PlatformCredentialsResolveResponseSchema.safeParse(outcome)
      // What goes out is what the schema made of the outcome, not the outcome itself.
      if (credentials.success) return { result: credentials.data }
      const message = "Platform credential broker returned an invalid response"
      return refusal("internal_error", message)
    } catch {
      // Reached when the broker throws or rejects. Its own message is not passed on to the
      // runtime.
      return { result: { status: "unavailable", reason: "transient" } }
    }
  }
})

export const answerClientTool = (calls: ClientToolCalls): RequestAnswerer => ({
  subject: "client tool",
  async answer(params) {
    const call = ClientToolCallSchema.safeParse(params)
    if (!call.success) return refusal("invalid_params", "Invalid client tool request")
    return { result: await calls.call(call.data) }
  }
})

export const answerClientToolPermission = (calls: ClientToolCalls): RequestAnswerer => ({
  subject: "client tool permission",
  async answer(params) {
    const request = ClientToolResolvePermissionSchema.safeParse(params)
    if (!request.success) return refusal("invalid_params", "Invalid client tool permission request")
    return { result: await calls.resolvePermission(request.data) }
  }
})

/** For what others of the app answer. Their failures become refusals. */
export const answerWith = (
  method: string,
  answer: (params: unknown) => Promise<unknown>
): RequestAnswerer => ({
  subject: method,
  async answer(params) {
    try {
      return { result: await answer(params) }
    } catch (error) {
      // Only this class carries its own code and data through. Another error keeps just its
      // message, under `internal_error`, and a thrown value that is no `Error` becomes "Request
      // failed".
      if (error instanceof AppServerResponseError) {
        const { code, data, message } = error
        return { error: { code, message, data } }
      }
      return refusal("internal_error", error instanceof Error ? error.message : "Request failed")
    }
  }
})

/**
 * Refuses without looking at the params, so that a method nobody handles still gets an answer.
 */
export const unknownRequest = (method: string): RequestAnswerer => ({
  subject: method,
  answer: () => Promise.resolve(refusal("method_not_found", `Unknown method: ${method}`))
})
