/*
 * Drives the code procedures' client against a cloud whose faults, delays and messages each test
 * sets, with the cache on an in-memory database. Two kinds of time are at work: the client's
 * promises and timers run outside Effect, while the pauses of streams and background refreshes
 * follow the test clock. Tests therefore let promises settle first and move the test clock
 * afterwards. Stored answers are told from fresh ones by changing the cloud's data after the first
 * read.
 */
import { expect, it } from "@effect/vitest"
import { TRPCClientError } from "@trpc/client"
import { Effect, Layer, Logger, Stream, SubscriptionRef } from "effect"
import { TestClock } from "effect/testing"
import { onTestFinished, vi } from "vitest"
import { Sqlite } from "../../base/storage/index.ts"
import { QuerySync } from "../query-sync/index.ts"
import { getCodeCloudCache, installCodeCloudCache } from "./CodeCloudCache.ts"
import { besideOthers, freshOnly, nobodyElse } from "./codeCloudCacheLink.ts"
import { CodeCloudReachability } from "./CodeCloudReachability.ts"
import { CodeCloud } from "./fixtures/CodeCloud.ts"

const offline = new TypeError("fetch failed")
/**
 * The code stands under `data`, as in an error that the service itself has answered with.
 */
const refusing = (code: string) =>
  TRPCClientError.from({ error: { code: -32_603, message: code, data: { code } } } as never)
const one = { id: "one" }
const newest = { sessionId: "one" }

/** Starts the cache and a cloud. */
const start = Effect.gen(function* () {
  // The cache ignores generation 0, which the stream gives first. Each increment then counts as a
  // change of account and clears the stored answers.
  const generation = yield* SubscriptionRef.make(0)
  // The services live as long as the scope around `start`, and the cache is installed only for
  // that time.
  const services = yield* Layer.build(
    installCodeCloudCache.pipe(
      Layer.provideMerge(Sqlite.memoryLayer),
      Layer.provide(Layer.mock(QuerySync, { generations: SubscriptionRef.changes(generation) })),
      Layer.provide(Logger.layer([]))
    )
  )
  const cloud = new CodeCloud()
  const { sessions, projects } = cloud.client
  return {
    cloud,
    sessions,
    projects,
    cache: getCodeCloudCache()!,
    changeAccount: SubscriptionRef.update(generation, (number) => number + 1),
    // Runs an effect on the very services that the cache uses, so that it sees the same
    // reachability and the same database.
    use: <Value, Failure>(effect: Effect.Effect<Value, Failure, CodeCloudReachability | Sqlite>) =>
      Effect.provideContext(effect, services)
  }
})

/** Is called whenever pages are told to read anew. */
const hearReturns = Effect.fnUntraced(function* ({
  use
}: Pick<Effect.Success<typeof start>, "use">) {
  const returned = vi.fn()
  const listen = Effect.flatMap(CodeCloudReachability, ({ returns }) =>
    Stream.runForEach(returns, () => Effect.sync(returned))
  )
  // Listening has to begin before the test goes on, because a late answer published without a
  // subscriber would be lost.
  yield* Effect.forkScoped(use(listen), { startImmediately: true })
  return returned
})

it.effect("answers while the cloud is out of reach, and hears when it is back", () =>
  Effect.gen(function* () {
    const { cloud, sessions, use } = yield* start
    const heard: boolean[] = []
    const listen = Effect.flatMap(CodeCloudReachability, ({ changes }) =>
      Stream.runForEach(changes, (isReachable) => Effect.sync(() => void heard.push(isReachable)))
    )
    // The stream gives the current state first, which accounts for the first `true` in `heard`.
    yield* Effect.forkScoped(use(listen), { startImmediately: true })
    yield* Effect.promise(async () => {
      await sessions.byId.query(one)

      cloud.fault = offline
      // From here on the cloud's answer differs from the stored one, so `completed` can only come
      // from the cache.
      cloud.status = "failed"
      expect(await sessions.byId.query(one)).toEqual({ id: "one", status: "completed" })
      // The messages were never read, so there is nothing stored to put in place of the fault.
      await expect(sessions.messages.query(newest)).rejects.toThrow("fetch failed")
      const fresh = sessions.byId.query(one, { context: freshOnly })
      await expect(fresh).rejects.toThrow("fetch failed")

      cloud.fault = null
      // The first read after the fault still gets the stored answer. The cloud's return is heard
      // after that, and only the next read shows `failed`.
      expect(await sessions.byId.query(one)).toEqual({ id: "one", status: "completed" })
      await vi.waitFor(() => expect(heard).toEqual([true, false, true]))
      expect(await sessions.byId.query(one)).toEqual({ id: "one", status: "failed" })
    })
  })
)

it.effect.each(["TOO_MANY_REQUESTS", "INTERNAL_SERVER_ERROR"])(
  "answers a question to which a cloud that is there says %s, and asks it again",
  (code) =>
    Effect.gen(function* () {
      const { cloud, sessions, use } = yield* start
      const returned = yield* hearReturns({ use })
      yield* Effect.promise(async () => {
        // `setImmediate` stays real, as it is needed below to let promises settle.
        vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] })
        onTestFinished(() => void vi.useRealTimers())
        await sessions.byId.query(one)
        cloud.fault = refusing(code)
        cloud.status = "failed"
        expect(await sessions.byId.query(one)).toEqual({ id: "one", status: "completed" })
        await expect(sessions.messages.query(newest)).rejects.toThrow(code)
        // Leaves time for asking again while the cloud still refuses, which must not pass for a
        // return.
        await vi.advanceTimersByTimeAsync(10_000)
      })
      // Four seconds are more than the 100 milliseconds of debounce and the 3 seconds of
      // throttling, so a return would have come through by now.
      yield* TestClock.adjust("4 seconds")
      expect(returned).not.toHaveBeenCalled()

      cloud.fault = null
      yield* Effect.promise(() => vi.advanceTimersByTimeAsync(30_000))
      vi.useRealTimers()
      // Lets the promises' continuations reach the reachability streams before the test clock
      // moves. Otherwise the debounce would start only after the adjustment.
      yield* Effect.promise(() => new Promise(setImmediate))
      yield* TestClock.adjust("4 seconds")
      expect(returned).toHaveBeenCalledOnce()
    })
)

it.effect("knows a changed project as it is now while the cloud is slow to tell it", () =>
  Effect.gen(function* () {
    const { cloud, projects } = yield* start
    yield* Effect.promise(async () => {
      const shop = { id: "shop" }
      await projects.byId.query(shop)
      const changed = await projects.update.mutate({ ...shop, instructions: "Mine" })
      // The cloud never answers again, so the changed project can only come from what the mutation
      // left in the cache.
      cloud.delay = new Promise(() => {})
      const context = besideOthers(Promise.resolve())
      expect(await projects.byId.query(shop, { context })).toEqual(changed)
    })
  })
)

it.effect("holds nobody up who has something else to show, and tells what comes late", () =>
  Effect.gen(function* () {
    const { cloud, sessions, use } = yield* start
    const returned = yield* hearReturns({ use })
    const hearReturn = Effect.gen(function* () {
      yield* Effect.promise(() => new Promise(setImmediate))
      yield* TestClock.adjust("4 seconds")
    })
    const read = (others: Promise<unknown>) =>
      sessions.messages.query(newest, { context: besideOthers(others) })
    // Makes the cloud wait and gives the function that lets it answer. Each call sets a new delay.
    const silence = () => {
      const { promise, resolve } = Promise.withResolvers<void>()
      cloud.delay = promise
      return resolve
    }
    // Stands for other content that never comes, so that its reader has to wait for the cloud.
    // `something` is there already, so that its reader is not kept waiting.
    const nothingYet = new Promise(() => {})
    const something = Promise.resolve()

    const answerFirst = silence()
    const patient = read(nothingYet)
    // Nothing is stored yet, so this read fails at once instead of holding up the others.
    yield* Effect.promise(() => expect(read(something)).rejects.toThrow("not answered yet"))
    answerFirst()
    expect(yield* Effect.promise(() => patient)).toMatchObject({ messages: ["c", "b"] })
    yield* hearReturn
    // The answer to the read that had given up came late, and pages are told to ask for it again.
    expect(returned).toHaveBeenCalledOnce()

    // The same once more is no news.
    const answerSame = silence()
    // The late answer has been stored meanwhile, so the same kind of read now succeeds while the
    // cloud is silent.
    expect(yield* Effect.promise(() => read(something))).toMatchObject({ messages: ["c", "b"] })
    answerSame()
    yield* hearReturn
    expect(returned).toHaveBeenCalledOnce()

    // A page holds two messages, so the newest page turns from `c, b` into `d, c`, and this late
    // answer is news.
    cloud.messages = ["d", ...cloud.messages]
    const answerNew = silence()
    expect(yield* Effect.promise(() => read(something))).toMatchObject({ messages: ["c", "b"] })
    answerNew()
    yield* hearReturn
    expect(returned).toHaveBeenCalledTimes(2)
  })
)

it.effect("shows after a start what a slow cloud has said before, once and to nobody else", () =>
  Effect.gen(function* () {
    const { cloud, sessions, cache, changeAccount } = yield* start
    const other = { sessionId: "two" }
    yield* Effect.promise(() => sessions.messages.query(newest))
    yield* Effect.promise(() => sessions.messages.query(other))

    const { promise, resolve: answer } = Promise.withResolvers<void>()
    cloud.delay = promise
    cloud.messages = ["d", ...cloud.messages]
    // Only the client is taken anew. The cache keeps what was stored before.
    const restarted = cloud.client.sessions
    const read = (input: typeof newest) =>
      restarted.messages.query(input, { context: besideOthers(nobodyElse()) })
    expect(yield* Effect.promise(() => read(newest))).toMatchObject({ messages: ["c", "b"] })
    // The stored page has been shown once already, so this second read waits for the cloud.
    const again = read(newest)

    const stamp = cache.requestStamp()
    yield* changeAccount
    yield* Effect.promise(async () => {
      // A background fiber handles the change of account, so the test waits for the stamp, which
      // grows just before the answers are cleared.
      await vi.waitFor(() => expect(cache.requestStamp()).not.toBe(stamp))
      // This session's page was stored but not shown since the restart. Only the change of account
      // keeps it from being shown now.
      const ofNextAccount = read(other)
      expect(await cache.read("sessions.messages", other)).toBeNull()
      await new Promise(setImmediate)
      answer()
      const fresh = { messages: ["d", "c"] }
      // Both reads end with the fresh page, which proves that neither fell back on `c, b`.
      expect(await Promise.all([again, ofNextAccount])).toMatchObject([fresh, fresh])
    })
  })
)

it.effect.each<{
  readonly when: string
  readonly fault?: Error
  readonly call?: "byId" | "setArchived"
  readonly id?: string
  readonly signal?: AbortSignal
  /**
   * The state set before the call. It differs from `after` where the call has to change the state,
   * and equals it where the call says nothing about the way to the cloud, as with an aborted query
   * or a change that takes too long.
   */
  readonly before: boolean
  readonly after: boolean
}>([
  { when: "the cloud refuses", id: "two", before: false, after: true },
  { when: "a change gets through", call: "setArchived", before: false, after: true },
  { when: "no call gets through", fault: offline, before: true, after: false },
  {
    when: "the cloud is down, and says so",
    fault: refusing("SERVICE_UNAVAILABLE"),
    before: true,
    after: false
  },
  {
    when: "a query takes too long",
    fault: new DOMException("", "TimeoutError"),
    before: true,
    after: false
  },
  {
    when: "a change takes too long",
    call: "setArchived",
    fault: new DOMException("", "TimeoutError"),
    before: true,
    after: true
  },
  {
    when: "nobody wants the answer any more",
    fault: new DOMException("", "AbortError"),
    before: true,
    after: true
  }
])("judges the way to the cloud when $when", (row) =>
  Effect.gen(function* () {
    const { cloud, sessions, cache } = yield* start
    const { call = "byId", id = "one", fault = null, before, after } = row
    cache.reportCloud(before)
    cloud.fault = fault
    const input = { id }
    const answer = call === "byId" ? sessions.byId.query(input) : sessions.setArchived.mutate(input)
    // Some rows reject by design, and only the reachability left behind matters.
    yield* Effect.promise(() => Promise.allSettled([answer]))
    expect(cache.isCloudReachable()).toBe(after)
  })
)

it.effect("has the latest messages of a session that somebody followed", () =>
  Effect.gen(function* () {
    const { cloud, sessions, cache } = yield* start
    const readAll = async () => {
      const first = await sessions.messages.query(newest)
      const cursor = first.nextCursor!
      const second = await sessions.messages.query({ ...newest, cursor })
      return [...first.messages, ...second.messages]
    }
    const told = vi.fn()
    // Reading the first page starts the list of pages to refresh, and reading the second adds to
    // it. A refresh can then follow the same pages.
    yield* Effect.promise(readAll)
    const subscription = sessions.events.subscribe(newest, { onData: told })
    // The first event tells how things are and counts as no change, so the test waits for it
    // before it changes anything.
    yield* Effect.promise(() => vi.waitFor(() => expect(told).toHaveBeenCalledOnce()))

    cloud.messages = ["d", ...cloud.messages]
    cloud.tellChange()
    yield* Effect.promise(() => vi.waitFor(() => expect(told).toHaveBeenCalledTimes(2)))
    // Nobody follows the session any more, but the refresh already under way keeps it from being
    // forgotten.
    subscription.unsubscribe()
    // The refresh waits until the session has been quiet for 3 seconds.
    yield* TestClock.adjust("3 seconds")
    // Before the change the first page was `c, b` and its cursor `b`. An entry for cursor `c`
    // exists only once the new first page `d, c` and the page after it have both been read.
    const isStored = async () =>
      expect(await cache.read("sessions.messages", { ...newest, cursor: "c" })).not.toBeNull()
    yield* Effect.promise(() => vi.waitFor(isStored))

    cloud.fault = offline
    expect(yield* Effect.promise(readAll)).toEqual(["d", "c", "b", "a"])
  })
)

it.effect.each([
  { what: "a deleted session", isAccount: false },
  { what: "another account's answers", isAccount: true }
])("forgets $what, also what is still on its way", ({ isAccount }) =>
  Effect.gen(function* () {
    const { cloud, sessions, cache, changeAccount } = yield* start
    yield* Effect.promise(() => sessions.byId.query(one))
    const { promise, resolve: answer } = Promise.withResolvers<void>()
    cloud.delay = promise
    // Asked before the forgetting and answered after it, so its answer belongs to the old stamp.
    const late = sessions.messages.query(newest)

    const stamp = cache.requestStamp()
    if (isAccount) yield* changeAccount
    else cache.forgetSession("one")
    yield* Effect.promise(async () => {
      // Forgetting a session raises the stamp at once, while a change of account does so in the
      // background. Waiting here covers both.
      await vi.waitFor(() => expect(cache.requestStamp()).not.toBe(stamp))
      answer()
      await late
      // The first answer was stored and had to be removed. The second arrived with an outdated
      // stamp and must never have been saved.
      expect(await cache.read("sessions.byId", one)).toBeNull()
      expect(await cache.read("sessions.messages", newest)).toBeNull()
    })
  })
)

it.effect("reads a damaged answer as none", () =>
  Effect.gen(function* () {
    const { cloud, sessions, use } = yield* start
    yield* Effect.promise(() => sessions.byId.query(one))
    // A lone brace is not valid JSON, so the entry is found but cannot be parsed.
    const damage = Effect.flatMap(Sqlite, ({ open }) =>
      Effect.flatMap(open("code-answers"), ({ run }) => run("UPDATE queries SET data = '{'"))
    )
    // One changed row proves that the damage hit the stored answer, and that the read below does
    // not fail merely for want of one.
    expect(yield* use(damage)).toBe(1)
    cloud.fault = offline
    const failure = yield* Effect.flip(Effect.tryPromise(() => sessions.byId.query(one)))
    // The caller gets the cloud's own fault, not a parsing error from the cache.
    expect(failure.cause).toMatchObject({ message: "fetch failed" })
  })
)

it.effect("lets calls through while the app's services do not run", () =>
  Effect.gen(function* () {
    // The scope closes as soon as `start` is done, which uninstalls the cache while the client
    // stays usable.
    const { sessions } = yield* Effect.scoped(start)
    expect(getCodeCloudCache()).toBeNull()
    expect(yield* Effect.promise(() => sessions.byId.query(one))).toMatchObject(one)
  })
)
