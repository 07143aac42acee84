import { TRPCClientError } from "@trpc/client"
import { Data } from "effect"
import { ApiRequestError } from "./ApiError.ts"

/** The service had not begun to answer when the time for that was over. */
export class QueryTimeout extends Data.TaggedError("QueryTimeout")<{ readonly cause: unknown }> {}

/** Something on the way answered in the service's place, with a page for people. */
export class WebPageAnswered extends Data.TaggedError("WebPageAnswered")<{
  readonly response: Response
}> {}

export function isHTML({ headers }: Response): boolean {
  return /^\s*(text\/html|application\/xhtml\+xml)\b/i.test(headers.get("content-type") ?? "")
}

/** Whether no answer came, or only a part of it. */
export function isNetworkFailure(error: unknown): boolean {
  const cause = causeOf(error)
  // A `TypeError` is what `fetch` throws, and nothing else on the way.
  return cause instanceof TypeError || cause instanceof QueryTimeout
}

export const isTimeout = (error: unknown): boolean => causeOf(error) instanceof QueryTimeout

/** Whether the guard in front of the service refuses this machine. A question of its to a person is none. */
export function isCloudflareBlock(error: unknown): boolean {
  const cause = causeOf(error)
  if (!(cause instanceof WebPageAnswered)) return false
  const { status, headers } = cause.response
  return (
    status === 403 &&
    Boolean(headers.get("cf-ray")) &&
    headers.get("cf-mitigated")?.toLowerCase() !== "challenge"
  )
}

/** What the client for procedures met, given its own failure or the one made of it. */
function causeOf(error: unknown): unknown {
  const failure = error instanceof ApiRequestError ? error.cause : error
  return failure instanceof TRPCClientError ? failure.cause : null
}
