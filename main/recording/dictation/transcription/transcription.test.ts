/*
 * Checks which reason people get when a clip couldn't be made a text. A table feeds ready-made
 * errors straight into `toTranscriptionFailed`. The last case goes through the client and its
 * links instead, with a `fetch` that doesn't answer, to see that the deadline there ends up as a
 * timeout.
 */
import { createTRPCClient } from "@trpc/client"
import { expect, it, onTestFinished, vi } from "vitest"
import { TimeoutError } from "#shared/helpers/values/withTimeout.ts"
import type { ServiceRouter } from "#shared/service/serviceRouter.ts"
import {
  type ApiError,
  ApiRequestError,
  ApiSessionExpired,
  HEADERS_DEADLINE_MS,
  serviceLinks,
  toApiError
} from "../../../service/account/index.ts"
import { toTranscriptionFailed } from "./TranscriptionFailed.ts"

/**
 * Without a status the property is left out altogether, which is what makes the error "offline".
 */
const request = (status?: number) =>
  new ApiRequestError({ cause: new Error("No"), ...(status && { status }) })

it.each<{ when: string; error: ApiError; is: object }>([
  {
    when: "the session has expired",
    error: new ApiSessionExpired(),
    is: { reason: "session_expired", status: 401, detail: "The session expired" }
  },
  {
    when: "nobody waits any longer",
    error: new ApiRequestError({ cause: new TimeoutError(1) }),
    is: { reason: "unavailable", detail: "The request timed out" }
  },
  { when: "there is no connection", error: request(), is: { reason: "offline", detail: "No" } },
  { when: "the service is down", error: request(503), is: { reason: "unavailable", status: 503 } },
  { when: "the service refuses", error: request(403), is: { reason: "refused", status: 403 } }
])("tells why a clip is no text yet: $when", ({ error, is }) => {
  expect(toTranscriptionFailed(error)).toMatchObject(is)
})

/**
 * Settles only when the caller aborts, as `fetch` does. It rejects with a plain error that says
 * nothing of a timeout, so the reason has to come from the links.
 */
const waitForEver = (_url: string, { signal }: RequestInit = {}) =>
  new Promise<never>((_resolve, reject) =>
    signal!.addEventListener("abort", () => reject(new Error("No answer")))
  )

it("tells a service that never answers from a missing connection", async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const options = { url: () => new URL("https://service.example"), fetch: waitForEver }
  const client = createTRPCClient<ServiceRouter>({ links: serviceLinks(options) })
  // `catch` is attached before the clock moves, so the rejection is handled when it comes.
  const failure = client.user.getDictationVocabulary.query().catch(toApiError)
  // Fake timers bring the deadline at once. The asynchronous variant also lets promises run in
  // between.
  await vi.advanceTimersByTimeAsync(HEADERS_DEADLINE_MS)
  expect(toTranscriptionFailed((await failure) as ApiError)).toMatchObject({
    reason: "unavailable",
    detail: "The request timed out"
  })
})
