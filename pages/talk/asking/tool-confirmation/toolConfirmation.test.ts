/*
 * Pins how waiting tool calls become questions, and how the user's answers become results for the
 * service. Chunks from the two builders go through readItems, which chains the real message
 * processing with getPendingToolConfirmationItems; anItem skips that path where only the answering
 * matters. The items then meet requests or answers in getNextPendingToolConfirmationAnswers,
 * toCallbackResults and collectPersistedBrowserOpenTabOrigins. Each test builds its own chunks and
 * items, so none depends on the order they run in.
 */
import { expect, it } from "vitest"
import type { ChunkOf, ContentChunk } from "#shared/records/chat/index.ts"
import { processAssistantMessageChunks } from "../../message-model/index.ts"
import { collectPersistedBrowserOpenTabOrigins } from "./collectPersistedBrowserOpenTabOrigins.ts"
import { toCallbackResults } from "./confirmationCallbacks.ts"
import { getNextPendingToolConfirmationAnswers } from "./getNextPendingToolConfirmationAnswers.ts"
import { getPendingToolConfirmationItems } from "./getPendingToolConfirmationItems.ts"
import type { PendingToolConfirmationItem, ToolConfirmationAnswer } from "./ToolConfirmation.ts"

/**
 * By default a call that waits by its own mark, without a callback. `fields` is spread last, so a
 * test can override whatever it needs, as the web_search call does with its name and integration.
 */
const aCall = (id: string, fields: Partial<ChunkOf<"tool_call">> = {}): ContentChunk => ({
  type: "tool_call",
  id,
  name: "mail_send",
  isDone: false,
  confirmationStatus: "pending",
  ...fields
})

/**
 * The callback's id is "allow " and the call's id, so an expected id shows where an item came
 * from: "allow 1" from the callback, "1" from the bare mark.
 */
const aCallback = (
  taskCallId: string,
  result: ChunkOf<"task_callback">["result"] = { status: "pending" }
): ContentChunk => ({
  type: "task_callback",
  callbackId: `allow ${taskCallId}`,
  callbackName: "ask_user_confirmation",
  input: {
    taskCallId,
    taskName: "mail_send",
    metadata: { integrationId: "mail", integrationName: "mail", functionName: "mail_send" }
  },
  result
})

/**
 * The same chunks go in twice, as processed parts and as the raw message, so the two can't
 * disagree about what is asked.
 */
function readItems(contentChunks: ContentChunk[], webSearchConfirmationEnforced = false) {
  const parts = processAssistantMessageChunks({ contentChunks })
  const place = { parts, locale: "en", webSearchConfirmationEnforced }
  return getPendingToolConfirmationItems({ contentChunks }, place)
}

// In the last row the call still says "pending" while its callback is canceled: the callback
// outweighs the mark, and nothing is asked. The first row shows the same precedence, as the item
// carries the callback's id.
it.each<{ when: string; chunks: ContentChunk[]; asked: string[] }>([
  {
    when: "a callback and the call's own mark",
    chunks: [aCall("1"), aCallback("1")],
    asked: ["allow 1"]
  },
  { when: "two callbacks", chunks: [aCallback("1"), aCallback("1")], asked: ["allow 1"] },
  { when: "the mark alone", chunks: [aCall("1"), aCall("2")], asked: ["1", "2"] },
  {
    when: "a mark that is left over from an answer",
    chunks: [aCall("1"), aCallback("1", { status: "canceled" })],
    asked: []
  }
])("asks once for each call: $when", ({ chunks, asked }) => {
  // Compares the whole list, so a duplicate or a changed order fails too.
  expect(readItems(chunks).map(({ id }) => id)).toEqual(asked)
})

it("offers to remember what belongs to an integration, unless the organization wants to be asked", () => {
  const integration = { id: "web", name: "web" }
  const chunks = [aCall("1"), aCall("2", { name: "web_search", integration })]
  expect(readItems(chunks).map(({ remember }) => remember?.defaultScope)).toEqual([
    undefined,
    "user"
  ])
  expect(readItems(chunks, true)[1]?.remember).toBe(undefined)
  // Two calls wait and the first is the one asked about, which leaves 1 queued behind it.
  expect(readItems(chunks)[0]).toMatchObject({ queuedToolCallCount: 1 })
})

/**
 * Each item gets a name of its own but the same identity, mail and send. Items therefore count as
 * one function unless a test passes another `permissionIdentity`.
 */
const anItem = (
  id: string,
  fields: Partial<PendingToolConfirmationItem> = {}
): PendingToolConfirmationItem => ({
  id,
  toolCall: { id: `call ${id}`, name: id, displayName: id, arguments: null, status: "pending" },
  permissionIdentity: { integrationId: "mail", functionName: "send" },
  queuedToolCallCount: 0,
  supportsFollowUpMessage: true,
  ...fields
})

const forGood = { confirmation: "allow", rememberScope: "user" } as const

it("answers later calls of a function that is allowed for good, and no others", () => {
  const other = { integrationId: "mail", functionName: "delete" }
  const items = [anItem("1"), anItem("2", { permissionIdentity: other }), anItem("3")]
  const answer = (
    request: Parameters<typeof getNextPendingToolConfirmationAnswers>[0]["request"]
  ) =>
    getNextPendingToolConfirmationAnswers({
      currentAnswers: [],
      currentItem: items[0]!,
      items,
      request
    }).map(({ id }) => id)
  // Item 3 shares the identity of item 1 and is answered along with it; item 2 is for "delete" and
  // stays open. The next two lines show that both parts are needed: without a scope, or with a
  // denial, only the current item is answered.
  expect(answer(forGood)).toEqual(["1", "3"])
  expect(answer({ confirmation: "allow" })).toEqual(["1"])
  expect(answer({ confirmation: "deny", rememberScope: "user" })).toEqual(["1"])
})

it("tells the service of every answer, or of none", () => {
  // Four chunks but three items: the two callbacks for call 2 are asked about once, yet each of
  // them needs its own result, which is why `refusal` is expected twice.
  const contentChunks = [aCallback("1"), aCallback("2"), aCallback("2"), aCall("3")]
  const items = readItems(contentChunks)
  // Given out of order on purpose: the results below follow the chunks, not the answers.
  const answers: ToolConfirmationAnswer[] = [
    { id: "3", toolCallId: "3", confirmation: "allow" },
    { id: "allow 1", toolCallId: "1", ...forGood },
    { id: "allow 2", toolCallId: "2", confirmation: "deny", reason: "" }
  ]
  const callbackName = "ask_user_confirmation"
  const refusal = { callbackId: "allow 2", callbackName, result: { confirmation: "deny" } }
  expect(toCallbackResults({ contentChunks }, items, answers)).toEqual([
    {
      callbackId: "allow 1",
      callbackName,
      result: { confirmation: "allow" },
      rememberScope: "user"
    },
    refusal,
    refusal,
    { callbackId: "3", callbackName, result: { confirmation: "allow" } }
  ])
  // The first two answers cover "3" and "allow 1". One missing answer makes the whole conversion
  // throw, so no partial list comes back.
  expect(() => toCallbackResults({ contentChunks }, items, answers.slice(0, 2))).toThrow(
    "Missing tool confirmation answer for allow 2"
  )
})

it("trusts the public websites that may be opened from now on", () => {
  const pages = {
    a: "https://www.a.test/1",
    b: "https://a.test/2",
    local: "http://localhost:3000",
    router: "http://192.168.0.1"
  }
  // Only browser tabs with a URL in their input are built here, one item for each page, with the
  // page's key as id.
  const items = Object.entries(pages).map(([id, url]) =>
    anItem(id, {
      permissionIdentity: { integrationId: "desktop_app", functionName: "open_tab" },
      toolCall: {
        id,
        name: "open_tab",
        displayName: "Open tab",
        arguments: { kind: "browser", input: { url } },
        status: "pending"
      }
    })
  )
  const answers = items.map(({ id }) => ({ id, toolCallId: id, ...forGood }))
  expect(collectPersistedBrowserOpenTabOrigins(items, answers)).toEqual(["https://a.test"])
  // The same items, allowed without a `rememberScope`: a single permission adds no origin.
  const once = answers.map(({ id, toolCallId }) => ({
    id,
    toolCallId,
    confirmation: "allow" as const
  }))
  expect(collectPersistedBrowserOpenTabOrigins(items, once)).toEqual([])
})
