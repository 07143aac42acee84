/*
 * Runs the messages cache against a made-up service, with a real query client and tRPC client
 * between them. Each test opens its own page, may change what the service holds through the shared
 * variables, and compares what the cache then shows or keeps. A reply is fixed when the request is
 * made but delivered only once the delay is over, which lets a test change things while a read is
 * on its way. The last test also covers the cache that holds a chat whole.
 */
import { QueryClient, type QueryKey } from "@tanstack/react-query"
import { createTRPCClient, TRPCClientError, type TRPCLink } from "@trpc/client"
import { observable } from "@trpc/server/observable"
import { createTRPCOptionsProxy } from "@trpc/tanstack-react-query"
import { beforeEach, describe, expect, it } from "vitest"
import type { ChatMessage, ChatMessagesList } from "#shared/records/chat/index.ts"
import type { ServiceRouter } from "#shared/service/serviceRouter.ts"
import { aMessage, someTurns } from "../../../../shared/records/chat/fixtures/aMessage.ts"
import { getChatMessagesCache } from "./getChatMessagesCache.ts"
import { wholeMessagesCache } from "./wholeMessagesCache.ts"

/** The service's messages, of which it gives 20 turns at once. */
let messages: ChatMessage[]
/**
 * Looked at after the delay, so it counts as it stands when the reply is due.
 */
let isReachable: boolean
/** Answers of the service wait for it. */
let delay: Promise<void>

const answer = ({
  cursor,
  turns
}: {
  cursor?: number | null
  turns?: number
}): ChatMessagesList => {
  if (turns === undefined) return { items: messages }
  // With 50 turns and no cursor, the last turn is 49 and the start 30, so turns 30 to 49 go out
  // with cursor 30. Cursor 30 then gives 10 to 29, and cursor 10 gives 0 to 9 with no cursor,
  // which ends the paging.
  const end = cursor ?? Infinity
  const last = Math.max(...messages.map(({ turn }) => turn).filter((turn) => turn < end))
  const start = Math.max(0, last + 1 - turns)
  const items = messages.filter(({ turn }) => turn >= start && turn < end)
  return start > 0 ? { items, nextCursor: start } : { items }
}

const service: TRPCLink<ServiceRouter> =
  () =>
  ({ op }) =>
    observable((observer) => {
      // The copy is made before the wait: later changes to the messages do not reach this reply,
      // and the page shares no objects with the service.
      const data = structuredClone(answer(op.input as object))
      const reply = async (): Promise<void> => {
        await delay
        if (isReachable) observer.next({ result: { type: "data", data } })
        else observer.error(new TRPCClientError("No network"))
      }
      void reply()
    })

const chatId = "chat"

function openPage() {
  const queryClient = new QueryClient()
  const api = createTRPCClient<ServiceRouter>({ links: [service] })
  const persisted: QueryKey[] = []
  const utils = {
    queryClient,
    api,
    procedureUtils: createTRPCOptionsProxy<ServiceRouter>({ client: api, queryClient }),
    persistQuery: (key: QueryKey) => void persisted.push(key)
  }
  // The cache is kept per utils object, so new utils give each test a cache without data from
  // another.
  const cache = getChatMessagesCache(utils)
  const shown = () => cache.getData({ chatId })?.items.map(({ id, version }) => `${id} v${version}`)
  const turns = () => [...new Set(cache.getData({ chatId })?.items.map(({ turn }) => turn))]
  return { cache, utils, persisted, shown, turns }
}

const range = (from: number, to: number) =>
  Array.from({ length: to - from + 1 }, (_, index) => from + index)

beforeEach(() => {
  messages = someTurns(50)
  isReachable = true
  delay = Promise.resolve()
})

describe("a chat that is read by pages", () => {
  it("loads older pages one after the other, each once", async () => {
    const { cache, turns } = openPage()
    await cache.refresh({ chatId })
    expect(turns()).toEqual(range(30, 49))
    await Promise.all([cache.loadOlder({ chatId }), cache.loadOlder({ chatId })])
    expect(turns()).toEqual(range(10, 49))
    await cache.loadOlder({ chatId })
    await cache.loadOlder({ chatId })
    expect(turns()).toEqual(range(0, 49))
  })

  it("keeps older turns when the newest are read again", async () => {
    const { cache, turns, utils } = openPage()
    await cache.refresh({ chatId })
    await cache.loadOlder({ chatId })
    for (const turn of range(50, 75)) {
      messages = someTurns(turn + 1)
      // Only the items are handed over, without a cursor, so the 10 expected below has to come
      // from the pages already held.
      cache.setNewest({ chatId }, { items: answer({ turns: 20 }).items })
    }
    expect(turns()).toEqual(range(10, 75))
    expect(cache.getData({ chatId })?.nextCursor).toBe(10)
    // No page grows for ever, and none is made for each turn.
    const [[, data] = []] = utils.queryClient.getQueriesData<{ pages: ChatMessagesList[] }>({})
    const sizes = data?.pages.map(({ items }) => items.length / 2)
    expect(sizes?.[0]).toBe(20)
    expect(Math.max(...(sizes ?? []))).toBeLessThanOrEqual(20)
    // By the joining rule of replaceNewestPages, the 66 turns from 10 to 75 end up in pages of 20,
    // 6, 20 and 20.
    expect(sizes?.length).toBeLessThanOrEqual(5)
  })

  it("drops older turns that the newest do not follow, but not their documents", async () => {
    const { cache, turns } = openPage()
    await cache.refresh({ chatId })
    messages = someTurns(90)
    await cache.refresh({ chatId })
    // The new page starts at turn 70, but the held ones end at 49. Keeping both would leave a gap,
    // so the old turns go.
    expect(turns()).toEqual(range(70, 89))
    // The dropped turns are merely not loaded. Listing them as off the branch would hide documents
    // that still belong to it.
    expect(cache.getData({ chatId })?.canvasMessagesOffActiveBranch).toBeUndefined()
  })

  it("reads a switched branch down to where it parts, and forgets the other one's documents", async () => {
    const { cache, shown } = openPage()
    await cache.refresh({ chatId })
    await cache.loadOlder({ chatId })
    const question = messages.find(({ id }) => id === "question 15")!
    const edited = aMessage({ ...question, version: 2 })
    messages = [...someTurns(15), edited]
    // The service now holds turns 0 to 15, which fit in one page. The turns after 15 belonged to
    // version 1 of the question, so answer 40 has to be listed as off the branch.
    await cache.loadSwitchedBranch({ chatId, fromTurn: 15 })
    expect(shown()?.slice(-2)).toEqual(["answer 14 v1", "question 15 v2"])
    expect(cache.getData({ chatId })?.canvasMessagesOffActiveBranch).toContainEqual({
      id: "answer 40",
      version: 1
    })
  })

  it("writes each message where it is, and new ones at the end", async () => {
    const { cache, shown } = openPage()
    cache.setData({ chatId }, { items: [messages[0]!] })
    expect(shown()).toEqual(["question 0 v1"])
    await cache.refresh({ chatId })
    await cache.loadOlder({ chatId })
    cache.setData({ chatId }, (list) => {
      const items = list!.items.filter(({ id }) => id !== "answer 12")
      return { ...list, items: [...items, aMessage({ id: "new", turn: 50 })] }
    })
    expect(shown()).not.toContain("answer 12 v1")
    expect(shown()).toContain("question 12 v1")
    expect(shown()?.at(-1)).toBe("new v1")
    cache.setData({ chatId }, () => undefined)
    expect(shown()?.at(-1)).toBe("new v1")
  })

  it("replaces one message of a long chat, and leaves all others as they are", async () => {
    const { cache, utils } = openPage()
    await cache.refresh({ chatId })
    await cache.loadOlder({ chatId })
    const pages = () =>
      utils.queryClient.getQueriesData<{ pages: ChatMessagesList[] }>({})[0]![1]!.pages
    const [newest, older] = pages()
    const last = newest!.items.at(-1)!
    expect(cache.replaceMessage({ ...last, content: "grown" })).toBe(true)
    // This asks for the very same object, not an equal one: the older page must not be rebuilt for
    // each growth of an answer.
    expect(pages()[1]).toBe(older)
    expect(pages()[0]?.items.slice(0, -1)).toEqual(newest!.items.slice(0, -1))
    expect(cache.getData({ chatId })?.items.at(-1)?.content).toBe("grown")
    expect(cache.replaceMessage({ ...last, version: 2 })).toBe(false)
  })

  it("lets no read that is on its way undo a change", async () => {
    const { cache, shown } = openPage()
    await cache.refresh({ chatId })
    const { promise, resolve } = Promise.withResolvers<void>()
    delay = promise
    const refreshed = cache.refresh({ chatId })
    // The cancel has to come before the write. The held reply knows nothing of the sent message
    // and could otherwise put the old list back once it is released.
    await cache.cancel({ chatId })
    cache.setData({ chatId }, (list) => ({
      items: [...list!.items, aMessage({ id: "sent", turn: 50 })]
    }))
    resolve()
    // A cancelled refresh still has to settle without an error, or the test would fail here.
    await refreshed
    expect(shown()?.at(-1)).toBe("sent v1")
  })

  it("gives null and changes nothing when the service cannot be reached", async () => {
    const { cache, shown } = openPage()
    await cache.refresh({ chatId })
    const before = shown()
    isReachable = false
    expect(await cache.fetchNewest({ chatId })).toBe(null)
    await cache.refresh({ chatId })
    expect(shown()).toEqual(before)
  })
})

it.each(["paged", "whole"])("keeps a lasting copy only of a finished answer: %s", (mode) => {
  const { cache: paged, utils, persisted } = openPage()
  // With isPaged true, getChatMessagesCache gives the paged cache, so the whole one is made
  // directly, over the same utils and the same list of persisted keys.
  const cache = mode === "paged" ? paged : wholeMessagesCache(utils)
  const [question, answer] = someTurns(1) as [ChatMessage, ChatMessage]
  cache.setData({ chatId }, { items: [question, { ...answer, generationStatus: "in-progress" }] })
  cache.persist({ chatId })
  expect(persisted).toHaveLength(0)
  cache.setData({ chatId }, { items: [question, answer] })
  cache.persist({ chatId })
  expect(persisted).toHaveLength(1)
})
