/*
 * Checks the chat's error handling from the raw refusal to what the user gets. Tables feed fields,
 * messages or times into the plain functions and compare kinds, actions, texts and the error
 * chosen for display. Nothing is sent: responses are built in place, and the translator is
 * replaced by one that returns keys and numbers. Most expectations hang on the order of checks in
 * those functions, so moving a check there can change a row here.
 */
import { describe, expect, it } from "vitest"
import { ChatErrorCodes, gatewayHeaders } from "#shared/records/chat/index.ts"
import { aMessage } from "../../../../shared/records/chat/fixtures/aMessage.ts"
import { readRateLimit } from "../../../service/query/index.ts"
import { ChatRequestError, type ChatRequestErrorFields } from "./ChatRequestError.ts"
import { isExpectedChatRequestError } from "./errorKinds.ts"
import { formatTimeUntilReset } from "./formatTimeUntilReset.ts"
import { getRequestSizeLimit } from "./getRequestSizeLimit.ts"
import { getChatHttpErrorResponse, readChatHttpErrorBody } from "./readHttpError.ts"
import {
  getChatErrorNoticeKind,
  selectChatRequestErrorActions,
  selectChatRequestErrorDisplay
} from "./selectChatRequestError.ts"

/**
 * The numbers come from the shared codes, so the rows hold whatever values these have.
 */
const { CHAT_CHANGED, CHAT_STREAM_INTERRUPTED, MESSAGE_LIMIT, MODEL_AT_CAPACITY } = ChatErrorCodes

/**
 * One error, judged by three separate functions that have to agree on it.
 */
interface ErrorCase {
  readonly error: ChatRequestErrorFields
  /**
   * Null means that no notice is due, since the card has its own words or the error can't simply
   * be tried again.
   */
  readonly notice: ReturnType<typeof getChatErrorNoticeKind>
  /**
   * Compared with their order: the messages are refreshed before the error is shown.
   */
  readonly actions: ReturnType<typeof selectChatRequestErrorActions>
  readonly isExpected: boolean
}

// Rows with the same status differ in their code. A 409 with CHAT_CHANGED is shown after a
// refresh, while a bare 409 counts as already handled and only refreshes. A network error without
// a phase falls back to "stream", which gives "network_stream".
it.each<ErrorCase>([
  { error: { category: "offline" }, notice: "offline", actions: ["show_error"], isExpected: true },
  {
    error: { category: "network", phase: "request" },
    notice: "network_request",
    actions: ["show_error"],
    isExpected: true
  },
  {
    error: { category: "network" },
    notice: "network_stream",
    actions: ["show_error"],
    isExpected: true
  },
  {
    error: { category: "authentication", httpCode: 401 },
    notice: null,
    actions: ["sign_in"],
    isExpected: true
  },
  {
    error: { category: "rate_limit", httpCode: 429 },
    notice: null,
    actions: ["show_usage_limit"],
    isExpected: true
  },
  {
    error: { category: "rate_limit", httpCode: 429, internalCode: MESSAGE_LIMIT },
    notice: null,
    actions: ["show_error"],
    isExpected: true
  },
  {
    error: { category: "server_error", httpCode: 503, internalCode: MODEL_AT_CAPACITY },
    notice: null,
    actions: ["show_error"],
    isExpected: true
  },
  {
    error: { category: "refused", httpCode: 409, internalCode: CHAT_CHANGED },
    notice: null,
    actions: ["refresh_messages", "show_error"],
    isExpected: false
  },
  {
    error: { category: "refused", httpCode: 409 },
    notice: "unexpected",
    actions: ["refresh_messages"],
    isExpected: false
  },
  {
    error: { category: "refused", httpCode: 423 },
    notice: null,
    actions: ["show_error"],
    isExpected: true
  },
  {
    error: { category: "server_error", internalCode: CHAT_STREAM_INTERRUPTED },
    notice: "server_error",
    actions: ["show_error"],
    isExpected: false
  },
  {
    error: { category: "server_error", httpCode: 500 },
    notice: "server_error",
    actions: ["show_error"],
    isExpected: false
  }
])("$error: $notice, $actions", ({ error: fields, notice, actions, isExpected }) => {
  const error = new ChatRequestError(fields)
  expect(getChatErrorNoticeKind(error)).toBe(notice)
  // The scope matters for the authentication row: under another one, a 401 would give "show_error"
  // in place of "sign_in".
  expect(selectChatRequestErrorActions(error, "chat_http_request")).toEqual(actions)
  expect(isExpectedChatRequestError(error)).toBe(isExpected)
})

describe("the error below a conversation", () => {
  // The attached image is what makes hasUserFiles true in the cases below.
  const question = aMessage({ files: [{ type: "image", name: "a.png", url: "", inlineId: null }] })
  const answer = aMessage({ id: "answer", role: "assistant" })
  const failed = { ...answer, generationStatus: "error" as const }
  // A pending tool call keeps the answer from counting as finished, so an earlier error stays up.
  const waiting = {
    ...answer,
    contentChunks: [
      {
        type: "tool_call" as const,
        id: "1",
        name: "x",
        isDone: false,
        confirmationStatus: "pending"
      }
    ]
  }
  const lost = new ChatRequestError({ category: "network" })
  // Without a 409 status this is not taken for an already handled request, so the case tests the
  // code alone.
  const changed = new ChatRequestError({ category: "refused", internalCode: CHAT_CHANGED })

  // A null error with a failed answer must still give one, made up with status 500. The same
  // answer in a read-only chat gives nothing.
  it.each([
    { when: "a question got lost", last: null, given: lost, shown: lost },
    { when: "it is answered by now", last: answer, given: lost, shown: null },
    { when: "the answer waits for the user", last: waiting, given: lost, shown: lost },
    { when: "the chat has changed", last: answer, given: changed, shown: changed },
    { when: "the last answer had failed", last: failed, given: null, shown: { httpCode: 500 } },
    { when: "nobody can ask again", last: failed, given: null, shown: null, isReadOnly: true }
  ])("$when", ({ last, given: chatRequestError, shown, isReadOnly = false }) => {
    const display = selectChatRequestErrorDisplay({
      chatRequestError,
      messages: last ? [question, last] : [question],
      isGenerating: false,
      isReadOnly
    })
    if (!shown) expect(display).toBe(null)
    else {
      // The match is partial, so for the made-up error only its status is compared.
      expect(display).toMatchObject({ hasUserFiles: true, messageToEdit: question, error: shown })
    }
  })
})

// 40 KB is below a twentieth of a megabyte and stays in KB, while 512 KB becomes 0.5 MB. "3 mbit"
// fails because the unit has to end at a word boundary, and zero counts as no limit.
it.each([
  { message: "Body exceeds maximum of 1048576 bytes", limit: "1 MB" },
  { message: "It EXCEEDS 512 KB.", limit: "0.5 MB" },
  { message: "exceeds 1.25 mb", limit: "1.3 MB" },
  { message: "exceeds 40 kb", limit: "40 KB" },
  { message: "exceeds 300 bytes", limit: "300 bytes" },
  { message: "exceeds 2 GB", limit: null },
  { message: "exceeds 0 mb", limit: null },
  { message: "exceeds 3 mbit", limit: null },
  { message: null, limit: null }
])("reads a size limit: $message", ({ message, limit }) => {
  expect(getRequestSizeLimit(message)).toBe(limit)
})

/**
 * Stands in for the translator: it drops the common start of the key and joins the values in the
 * order they were passed.
 */
const keyAndValues = (key: string, values: Readonly<Record<string, number>>): string =>
  [key.replace("limit_notice.relative_", ""), ...Object.values(values)].join(" ")

const minute = 60_000
// Rounding up happens before the unit is chosen: 59.5 minutes become 60 and read as 1 hour 0
// minutes. Past a day the hours are rounded up as well, so 24 hours and 10 minutes give 25 hours,
// or 1 day 1 hour.
it.each([
  { leftMs: -5 * minute, text: "minutes 1" },
  { leftMs: 0.5 * minute, text: "minutes 1" },
  { leftMs: 59.5 * minute, text: "hours_minutes 1 0" },
  { leftMs: (24 * 60 - 0.5) * minute, text: "days_hours 1 0" },
  { leftMs: (24 * 60 + 10) * minute, text: "days_hours 1 1" }
])("words the time until a limit is reset: $leftMs ms", ({ leftMs, text }) => {
  const now = new Date()
  expect(formatTimeUntilReset(keyAndValues, new Date(now.getTime() + leftMs), now)).toBe(text)
})

// A wait of zero seconds is kept, while a negative quota is read as null. Without the right code,
// or without rateLimit, there is no limit at all.
it.each([
  {
    data: { code: "TOO_MANY_REQUESTS", rateLimit: { retryAfterSeconds: 0, quota: -5 } },
    limit: { retryAfterSeconds: 0, quota: null, windowSeconds: null }
  },
  { data: { code: "TOO_MANY_REQUESTS" }, limit: null },
  { data: { code: "FORBIDDEN", rateLimit: {} }, limit: null }
])("reads a limit on the rate: $data", ({ data, limit }) => {
  expect(readRateLimit({ data })).toEqual(limit)
  expect(readRateLimit(null)).toBe(null)
})

it("reads who has refused a request, and what it says", async () => {
  // With both headers present the upstream one decides, so the answer counts as forwarded.
  const both = { [gatewayHeaders.upstreamLatency]: "3", [gatewayHeaders.responseLatency]: "1" }
  const response = new Response('{"code":"x","detail":"d"}', { headers: both })
  expect(getChatHttpErrorResponse(response, "/send")).toMatchObject({
    requestPath: "/send",
    requestId: null,
    forwardedByGateway: true
  })
  // The code is dropped because it is a string and only numbers are taken. Reading the headers
  // before has left the body unread, which can be consumed only once.
  expect(await readChatHttpErrorBody(response)).toEqual({ detail: "d" })
  expect(await readChatHttpErrorBody(new Response("<p>Back soon"))).toEqual({})
})
