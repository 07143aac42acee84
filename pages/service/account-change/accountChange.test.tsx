/*
 * Exercises the change from one account to the next against a real query client, the browser's own
 * history and the module-wide set of kept things. Each test registers something with
 * `keepForAccount`, runs `rebuildForAccount`, and checks what was called, what was forgotten and
 * where the window stands. The set outlives a test, so the things that record calls are taken out
 * again with `forget`.
 */
import { MutationObserver, QueryClient } from "@tanstack/react-query"
import { beforeEach, expect, it, vi } from "vitest"
import { keepForAccount } from "./accountChange.ts"
import { PageStore } from "./PageStore.ts"
import { rebuildForAccount } from "./rebuildForAccount.ts"
import { whileMoving } from "./whileMoving.ts"

const chats = [["chat", "last"]]
/**
 * The first part of the path is "client", so the rebuild leaves this query alone, while `chats` is
 * reset.
 */
const server = [["client", "env"]]
let queryClient: QueryClient

beforeEach(() => {
  queryClient = new QueryClient()
  queryClient.setQueryData(chats, "old")
  queryClient.setQueryData(server, "same for all")
})

it("forgets the account, and what it still saves when the time is over", async () => {
  const order: string[] = []
  const forget = keepForAccount({
    stop: () => order.push("stop"),
    reset: () => order.push("reset")
  })
  const tried = new PageStore("")
  const width = new PageStore(200, { outlivesAccount: true })
  tried.set("another model")
  width.set(300)
  // The save stays pending until the test rejects it, so the rebuild can only go on through its
  // time limit of 20 ms.
  const { promise: answer, reject } = Promise.withResolvers<never>()
  const saving = new MutationObserver(queryClient, {
    mutationFn: () => answer,
    onError: () => void queryClient.setQueryData(chats, "as it was")
  })
  // The rejection is expected later; without the catch it would count as unhandled.
  const saved = saving.mutate().catch(() => {})
  await rebuildForAccount(queryClient, { timeoutMs: 20 })
  forget()
  expect(order).toEqual(["stop", "reset"])
  expect([tried.get(), width.get()]).toEqual(["", 300])
  expect(location.pathname).toBe("/")

  // By now the rebuild has emptied the mutation's options, so `onError` no longer runs and cannot
  // write "as it was" into the new account's data.
  reject(new Error("too late"))
  await saved
  expect([queryClient.getQueryData(chats), queryClient.getQueryData(server)]).toEqual([
    undefined,
    "same for all"
  ])
})

it("stops replies only when it is called off meanwhile", async () => {
  const stop = vi.fn()
  const reset = vi.fn()
  const forget = keepForAccount({ stop, reset })
  const { length } = history
  // The signal is looked at only after `stop` and the wait for mutations, so replies end while
  // stores, queries and history stay.
  await rebuildForAccount(queryClient, { signal: AbortSignal.abort() })
  forget()
  expect([stop.mock.calls.length, reset.mock.calls.length]).toEqual([1, 0])
  expect([queryClient.getQueryData(chats), history.length]).toEqual(["old", length])
})

it("never goes back to the account before, however often one tries", async () => {
  const visited: string[] = []
  const hear = () => void visited.push(location.pathname)
  for (const path of ["/old-1", "/old-2", "/old-3"]) history.pushState(null, "", path)
  await rebuildForAccount(queryClient)
  // Passing the state on keeps the router's index and key on the entry that follows the restarted
  // one.
  history.pushState(history.state, "", "/new")
  addEventListener("popstate", hear)
  // The first step lands on "/". The others would reach "/old-3" and "/old-2", and are sent back
  // to the start.
  for (let step = 0; step < 3; step++) history.back()
  await expect.poll(() => location.pathname).toBe("/")
  // Steps may still be under way when the path is first "/", so a late one gets time to show
  // itself.
  await new Promise((resolve) => setTimeout(resolve, 100))
  removeEventListener("popstate", hear)
  // A set, because "/" may be heard more than once; an old path must not be heard at all.
  expect([location.pathname, new Set(visited)]).toEqual(["/", new Set(["/"])])
})

it("sends what is unsaved before the person is moved, and nothing until the page is rebuilt", async () => {
  const order: string[] = []
  const forget = keepForAccount({
    save: async () => void order.push("save"),
    hold: (isHeld) => void order.push(isHeld ? "hold" : "go on"),
    reset: () => void order.push("reset")
  })
  const refused = whileMoving(() => Promise.reject(new Error("refused")))
  await expect(refused).rejects.toThrow("refused")
  // `splice(0)` also empties the list, so each check sees only the calls since the last one.
  expect(order.splice(0)).toEqual(["save", "hold", "go on"])

  await whileMoving(async () => void order.push("organization"))
  // The second move finds the first one done, so it neither saves nor holds again.
  await whileMoving(async () => void order.push("workspace"))
  expect(order.splice(0)).toEqual(["save", "hold", "organization", "workspace"])
  await rebuildForAccount(queryClient)
  forget()
  expect(order).toEqual(["hold", "reset", "go on"])
})
