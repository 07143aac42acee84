/*
 * Tests how a streamed reply gets into the page's copies: joining of chunks, replacing of
 * messages, and the consumer that applies bootstrap, patches and the end of an answer. The joining
 * tests call pure functions, while the others go through openStores, which builds a real query
 * client and message cache for each test. The record of streamed documents lives in its module, so
 * it outlasts a single test, and entries are kept apart only by chat.
 */
import { QueryClient } from "@tanstack/react-query"
import { describe, expect, it, vi } from "vitest"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { aCanvas } from "#shared/records/canvas/fixtures/aCanvas.ts"
import type { ChatMessage, ContentChunk } from "#shared/records/chat/index.ts"
import { aMessage, someTurns } from "../../../../shared/records/chat/fixtures/aMessage.ts"
import { procedureUtils } from "../../../service/query/index.ts"
import { getChatMessagesCache, upsertStoreMessage } from "../../chat-data/index.ts"
import { consumeChatStreamResponse } from "./consumeChatStreamResponse.ts"
import { createChunkJoiner, joinStreamedChunks } from "./reduceChunk.ts"
import { getStreamedCanvas } from "./streamedCanvas.ts"

const text = (text: string, _context?: object) => ({ type: "text", text, _context })
const draft = (draftId: string, content: string) => ({ type: "draft_canva", draftId, content })

// Cases without a joined list expect their chunks back unchanged, which the default in the
// callback supplies.
it.each([
  { when: "without a context", chunks: [text("a"), text("b")], joined: [text("ab")] },
  {
    when: "of one context",
    chunks: [
      text("a", { contextId: "1", startTime: 1 }),
      text("b", { contextId: "1", endTime: 2 })
    ],
    joined: [text("ab", { contextId: "1", startTime: 1, endTime: 2 })]
  },
  { when: "of two contexts", chunks: [text("a", { contextId: "1" }), text("b")] },
  {
    when: "of one document",
    chunks: [draft("1", "a"), draft("1", "ab")],
    joined: [draft("1", "ab")]
  },
  { when: "of two documents", chunks: [draft("1", "a"), draft("2", "b")] }
])("joins chunks $when", ({ chunks, joined = chunks }) => {
  expect(joinStreamedChunks(chunks as unknown as ContentChunk[])).toEqual(joined)
})

it("joins the chunks of a message that grows and changes as those of the whole", () => {
  const join = createChunkJoiner()
  const all = [text("a"), text("b"), draft("1", "a"), text("c"), text("d"), text("e", {})]
  const changed = all.with(1, text("B")).with(4, text("D"))
  // The first six states grow by one chunk each, so the joiner can go on from what it has settled.
  // The seventh differs at index 1, which was already settled, and the last is cut to two chunks;
  // both make it fold again from the start.
  const states = [...all.map((_, index) => all.slice(0, index + 1)), changed, changed.slice(0, 2)]
  for (const chunks of states as unknown as ContentChunk[][]) {
    expect(join(chunks)).toEqual(joinStreamedChunks(chunks))
  }
})

describe("a message that is put into the page's copy", () => {
  it("takes the place of its older copy, or of the version before it", () => {
    const { messagesCache, messages } = openStores()
    const [question] = someTurns(1)
    messagesCache.setData({ chatId: "chat" }, { items: [question!] })
    const key = { chatId: "chat", messageId: question!.id, messageVersion: 1 }
    upsertStoreMessage(messagesCache, key)({ ...question!, content: "new" })
    expect(messages()).toMatchObject([{ version: 1, content: "new", status: "active" }])
    // Same message id, next version: the older one stays in the list but becomes inactive and
    // points to its successor.
    upsertStoreMessage(messagesCache, { ...key, messageVersion: 2 })({ ...question!, version: 2 })
    expect(messages()).toMatchObject([
      { version: 1, status: "inactive", nextVersion: 2 },
      { version: 2, status: "active" }
    ])
  })
})

const addChunk = (value: object) => [{ op: "add" as const, path: "/contentChunks/-", value }]

describe("a reply", () => {
  const answer = aMessage({ id: "answer", role: "assistant", contentChunks: [] })

  it("leaves older pages that are loaded", () => {
    const { messagesCache, messages, begin } = openStores()
    messagesCache.setData({ chatId: "chat" }, { items: someTurns(30) })
    // These 12 turns begin at 20 and overlap the 30 that are loaded. At two messages a turn the
    // union is 32 turns, hence 64 messages, where replacing the list would leave 24.
    begin(someTurns(12, 20))
    expect(messages()).toHaveLength(64)
  })

  it("tells of each document once, and goes on when nobody can show it", async () => {
    vi.spyOn(console, "error").mockImplementation(() => {})
    const drafts: string[] = []
    const { begin, messages } = openStores({
      onDraftCanvas({ id }) {
        drafts.push(id)
        // The reporter catches this, so the patch that started the document still counts.
        throw new Error("No panel")
      }
    })
    const { onPatchMessage } = begin([answer])
    onPatchMessage("answer", 1, addChunk(draft("first", "")))
    // This changes the draft that was already reported, so its unchanged draftId keeps the
    // callback from running again.
    onPatchMessage("answer", 1, [{ op: "append", path: "/contentChunks/0/content", value: "a" }])
    onPatchMessage("answer", 1, addChunk(draft("second", "")))
    // Patched messages reach the cache in a microtask queued by the first change, so the test has
    // to let it run before it reads them.
    await Promise.resolve()
    expect(drafts).toEqual(["first", "second"])
    // Both ids are here although the callback threw, because the document is recorded before the
    // callback is called.
    expect(getStreamedCanvas("chat")?.canvaIds).toEqual(new Set(drafts))
    expect(messages()[0]?.contentChunks).toMatchObject([{ content: "a" }, { content: "" }])
    vi.restoreAllMocks()
  })

  it("tells of documents that were finished before anybody followed it", () => {
    const { begin } = openStores()
    // A chat id of its own keeps the documents that the test before recorded under "chat" out of
    // this one.
    const chatId = "late"
    const [report, table] = [aCanvas({ chatId }), aCanvas({ chatId, id: "table" })]
    const older = aCanvas({ chatId, id: "older", messageId: "before" })
    const own = aCanvas({ chatId, id: "own", role: "user" })
    // Only the report belongs to the newest answer: one of the others names another message, and
    // one has the user's role.
    begin([answer], [older, own, report])
    expect(getStreamedCanvas("late")?.canvaIds).toEqual(new Set(["report"]))
    // The connection was lost meanwhile: the page has not seen the end of the second one.
    begin([answer], [report, table])
    // The first bootstrap left the report in the list of known documents, so the second records
    // the table alone.
    expect(getStreamedCanvas("late")).toMatchObject({ canva: table, isMovePending: true })
  })

  it("ends with a change that fails, unless the answer is complete", async () => {
    const { begin, messages } = openStores()
    const { onPatchMessage, onDone } = begin([answer])
    const wrong = [{ op: "remove" as const, path: "/contentChunks/7" }]
    expect(() => onPatchMessage("answer", 1, wrong)).toThrow("apply_chat_stream_message_patch")
    onDone()
    // Completion alone does not stop patches. The failing one after it is swallowed but
    // remembered, and from then on even a valid patch is ignored.
    onPatchMessage("answer", 1, addChunk(text("kept")))
    onPatchMessage("answer", 1, wrong)
    onPatchMessage("answer", 1, addChunk(text("dropped")))
    await Promise.resolve()
    expect(messages()[0]?.contentChunks).toMatchObject([{ text: "kept" }])
  })
})

function openStores(options: Partial<Parameters<typeof consumeChatStreamResponse>[0]> = {}) {
  const queryClient = new QueryClient()
  // The empty api means that no test here can rely on a request to the service.
  const messagesCache = getChatMessagesCache({
    queryClient,
    procedureUtils,
    api: {} as never,
    persistQuery() {}
  })
  // Reads the cache at each call, so a test sees the state of that moment.
  const messages = () => messagesCache.getData({ chatId: "chat" })?.items ?? []
  const begin = (items: ChatMessage[], canvas: CanvasRecord[] = []) => {
    const { signal } = new AbortController()
    const stores = { queryClient, procedureUtils, messagesCache, signal }
    const consumer = consumeChatStreamResponse({ ...stores, ...options })
    // No project and a title already there: the bootstrap has no project to invalidate, and the
    // end of the answer asks for no title.
    const chat = { id: "chat", projectId: null, generatedTitle: "Title" }
    consumer.onBootstrap({ chat: chat as never, messages: items, canvas })
    return consumer
  }
  return { messagesCache, messages, begin }
}
