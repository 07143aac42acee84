/*
 * Exercises query sharing from end to end. Each test has a main side over a fake service and a
 * fresh temporary folder, opens windows on it, and waits until they show the expected data. The
 * fake service's words, delay and reachability are changed midway to bring about races, restarts
 * and account changes, and its list of calls shows how often it was really asked.
 */
import { QueryObserver } from "@tanstack/react-query"
import { Effect, Stream } from "effect"
import { mkdtempSync, rmSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { afterEach, beforeEach, expect, it, vi } from "vitest"
import { transformer } from "#shared/service/transformer.ts"
import { FakeService, pagesKey, startMain, wordsKey } from "./fixtures/startSharing.ts"

const input = transformer.stringify(undefined)

/**
 * Renewed before each test. The folder is kept apart from the main side so that a test can start a
 * second one on the same data.
 */
let folder: string
let service: FakeService
let main: Awaited<ReturnType<typeof startMain>>
beforeEach(async () => {
  folder = mkdtempSync(join(tmpdir(), "sharing-"))
  service = new FakeService()
  main = await startMain(service, folder)
  // Keeps expected failures out of the output and lets the last test count them.
  vi.spyOn(console, "error").mockImplementation(() => {})
})
afterEach(async () => {
  // Stopped before its folder is removed, since it keeps its copies there.
  await main.stop()
  rmSync(folder, { recursive: true })
  vi.restoreAllMocks()
})

/** Waits until all show the same. */
const shown = (words: unknown, ...windows: readonly (() => unknown)[]) =>
  vi.waitFor(() => expect(windows.map((read) => read())).toEqual(windows.map(() => words)))

it("shows a change of one window in the others", async () => {
  const [first, second] = [main.openWindow(), main.openWindow()]
  const [here, there] = [first.showWords(), second.showWords()]
  await shown(["one"], here, there)
  first.changeWords(["one", "two"])
  await shown(["one", "two"], here, there)
  second.changeWords(["three"])
  await shown(["three"], here, there)
  // At most the two first reads: the changes themselves reach the other window without a call to
  // the service.
  expect(service.calls.length).toBeLessThanOrEqual(2)
})

it("shows the last known data after a restart without network", async () => {
  const before = main.openWindow()
  const words = before.showWords()
  await shown(["one"], words)
  before.changeWords(["one", "two"])
  // The main side has to hold the change before it stops, or the restart might find only the older
  // words.
  await vi.waitFor(async () => {
    const [known] = await main.sync((sync) => sync.inspect)
    expect(known?.value).toMatchObject({ data: '{"json":["one","two"]}' })
  })
  await main.stop()
  // The changed words were never saved to the service, and now it cannot be reached either, so
  // they can come only from the folder.
  service.isReachable = false
  main = await startMain(service, folder)
  const [first, second] = [main.openWindow(), main.openWindow()]
  await shown(["one", "two"], first.showWords(), second.showWords())
  const { outcome, entries } = await first.sync.restored
  expect({ outcome, count: entries.length }).toEqual({ outcome: "restored", count: 1 })
})

it("asks the service once again for all windows when one of them invalidates", async () => {
  const [first, second] = [main.openWindow(), main.openWindow()]
  const [here, there] = [first.showWords(), second.showWords()]
  await shown(["one"], here, there)
  // Forgets the calls of the first reads, so that the final check counts only what the
  // invalidation caused.
  service.calls.length = 0
  service.words = ["two"]
  // Holds the answer back until both windows are seen fetching; otherwise the first could be done
  // before the second begins.
  const answer = Promise.withResolvers<void>()
  service.delay = answer.promise
  void first.queryClient.invalidateQueries({ queryKey: [["user"]] })
  const areAsking = () => [first, second].map(({ queryClient }) => queryClient.isFetching())
  await vi.waitFor(() => expect(areAsking()).toEqual([1, 1]))
  await Promise.all([first.settle(), second.settle()])
  answer.resolve()
  await shown(["two"], here, there)
  // Two windows were fetching, but the service got a single read.
  expect(service.calls).toEqual(["read user.getDictationVocabulary"])
})

it("never takes an answer that was on its way while the data changed", async () => {
  const [first, second] = [main.openWindow(), main.openWindow()]
  const here = first.showWords()
  await shown(["one"], here)
  const late = Promise.withResolvers<void>()
  // From here on an answer waits for this promise, so the refetch is still open when the words
  // change.
  service.delay = late.promise
  const there = second.showWords()
  void first.queryClient.refetchQueries({ queryKey: wordsKey })
  await vi.waitFor(() => expect(service.calls.length).toBe(2))
  first.changeWords(["one", "two"])
  const saved = first.saveWords(["one", "two"])
  await shown(["one", "two"], here, there)
  // Only now can the old answer arrive. The words are checked again once the second window has
  // stopped fetching, because a late overwrite would not have shown before.
  late.resolve()
  await saved
  await vi.waitFor(() => expect(second.queryClient.isFetching()).toBe(0))
  await shown(["one", "two"], here, there)
})

it("keeps the later pages of a long list when its first page changes elsewhere", async () => {
  // Pages hold two words, so the five give a second page to load.
  service.words = ["a", "b", "c", "d", "e"]
  const [first, second] = [main.openWindow(), main.openWindow()]
  const [here, there] = [first.showPages(), second.showPages()]
  await shown([["a", "b"]], here.pages, there.pages)
  await there.observer.fetchNextPage()
  await shown(
    [
      ["a", "b"],
      ["c", "d"]
    ],
    there.pages
  )
  // Writes a first page only. The second window must put it in place of its own first page and
  // keep ["c", "d"] behind it.
  first.queryClient.setQueryData(pagesKey, { pages: [["A", "b"]], pageParams: [0] })
  await shown(
    [
      ["A", "b"],
      ["c", "d"]
    ],
    there.pages
  )
  // The second page stays with the window that loaded it.
  await shown([["A", "b"]], here.pages)
})

it("shares an answer that grows at its beginning and its end, and a temporary chat never", async () => {
  const { queryClient, sync } = main.openWindow()
  const show = (chatId: string, visibility: string) => {
    const queryKey = [["message", "all"], { type: "infinite", input: { chatId } }]
    // The observer makes the query one that the page shows, and being disabled it never fetches,
    // so the data comes from grow alone.
    new QueryObserver(queryClient, { queryKey, enabled: false }).subscribe(() => {})
    const grow = (answer: string) =>
      queryClient.setQueryData(queryKey, {
        pages: [{ items: [{ answer, visibility }] }],
        pageParams: [null]
      })
    return { grow, finish: () => sync.persistQuery(queryKey) }
  }
  const known = async () => {
    const copies = await main.sync((sync) => sync.inspect)
    // Copies without data or without an answer text add nothing, so the result lists just the
    // answers that the main side holds.
    return copies.flatMap(({ value }) =>
      value && "data" in value ? (/"answer":"(.*?)"/.exec(value.data)?.[1] ?? []) : []
    )
  }
  // Grown and finished first: had it been shared, "Nobody" would stand beside "A" in the exact
  // comparisons below.
  const secret = show("1", "incognito")
  secret.grow("Nobody")
  secret.finish()
  const answer = show("2", "private")
  answer.grow("A")
  await vi.waitFor(async () => expect(await known()).toEqual(["A"]))
  answer.grow("A ship")
  answer.grow("A ship sails")
  // The first write has just left, so the next waits for the two-second interval and the main side
  // still holds the beginning.
  expect(await known()).toEqual(["A"])
  // Has to send the rest at once: waitFor gives up after one second by default, before the
  // interval would be over. "A ship" is skipped, as only the latest text is sent.
  answer.finish()
  await vi.waitFor(async () => expect(await known()).toEqual(["A ship sails"]))
})

it("gives nothing of one account to another", async () => {
  const window = main.openWindow()
  const words = window.showWords()
  await shown(["one"], words)
  service.words = []
  // The windows stay open while the copies are cleared, and must ask again to show the empty list.
  await main.sync((sync) => sync.clear)
  await shown([], words)
  service.isReachable = false
  const other = main.openWindow()
  // With the service out of reach, the new window gets only what the main side kept: the empty
  // list, and no trace of "one".
  expect((await other.sync.restored).entries).toMatchObject([{ data: '{"json":[]}' }])
})

it("never answers with the data of an earlier account, however often it changes", async () => {
  let late = Promise.withResolvers<void>()
  service.delay = late.promise
  const asked = main.sync((sync) => Effect.orDie(sync.fetch("user.getDictationVocabulary", input)))
  // Each round waits for one more call, changes the account while that call is held back, and then
  // releases it. The call count can reach 2 and 3 only if the fetch asks again after a clear
  // instead of giving the outdated answer.
  for (const account of [1, 2, 3]) {
    await vi.waitFor(() => expect(service.calls.length).toBe(account))
    service.words = [`of account ${account}`]
    await main.sync((sync) => sync.clear)
    // Kept under its own name, because late is replaced before the old promise is resolved.
    const { resolve } = late
    late = Promise.withResolvers()
    service.delay = late.promise
    resolve()
  }
  late.resolve()
  // The three clears have raised the generation to 3, and the answer has to belong to the last.
  expect(await asked).toMatchObject({ data: '{"json":["of account 3"]}', generation: 3 })
})

it("asks again when the service changed while it answered", async () => {
  const late = Promise.withResolvers<void>()
  service.delay = late.promise
  const [first, second] = [main.openWindow(), main.openWindow()]
  const words = first.showWords()
  await vi.waitFor(() => expect(service.calls.length).toBe(1))
  // Lets the save on the next line finish while the first window's read is still held back.
  service.delay = Promise.resolve()
  await second.saveWords(["two"])
  late.resolve()
  await shown(["two"], words)
})

it("keeps a query current that the main process itself follows", async () => {
  service.isReachable = false
  const seen: unknown[] = []
  // No window is open here: the watch itself is the only follower. It is not awaited yet, since it
  // ends only when "two" arrives; String turns the list ["two"] into that text.
  const following = main.sync((sync) =>
    sync.watch({ path: "user.getDictationVocabulary", type: "query", input }).pipe(
      Stream.map((value) => value && "data" in value && transformer.parse(value.data)),
      Stream.tap((words) => Effect.sync(() => seen.push(words))),
      Stream.takeUntil((words) => String(words) === "two"),
      Stream.runDrain
    )
  )
  await vi.waitFor(() => expect(service.calls.length).toBe(1))
  service.isReachable = true
  // Waits longer than the default second, as the words come only when the main side asks again
  // after its failed call.
  await vi.waitFor(() => expect(seen.at(-1)).toEqual(["one"]), 5000)
  service.words = ["two"]
  await main.sync((sync) => sync.invalidate({ path: ["user"], input: null, type: null }))
  await following
})

it("tells the page how the service refused, and its console", async () => {
  service.isSignedIn = false
  // The refusal passes through the main side, and the page still gets the service's code and
  // status, not just a message.
  await expect(main.openWindow().saveWords([])).rejects.toMatchObject({
    message: "UNAUTHORIZED",
    data: { code: "UNAUTHORIZED", httpStatus: 401 }
  })
  // One failed call makes one console entry.
  expect(console.error).toHaveBeenCalledOnce()
})
