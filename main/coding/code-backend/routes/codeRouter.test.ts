import { createTRPCClient, TRPCClientError } from "@trpc/client"
import { observable } from "@trpc/server/observable"
import { afterAll, beforeAll, expect, it, onTestFinished, vi } from "vitest"
import type { UserContentInput } from "#shared/service/code/content.ts"
import type { Notification } from "#shared/service/code/notifications.ts"
import type { CodeRouter } from "#shared/service/code/routes/CodeRouter.ts"
import type { TrackedEvent } from "#shared/service/ContractRouter.ts"
import { startCoding } from "../../../../stand-ins/cloud/coding/fixtures/startCoding.ts"
import { codeProjectIds } from "../../../../stand-ins/cloud/coding/projects/firstProjects.ts"
import {
  AppServerConnectionError,
  AppServerResponseError,
  InvalidPaginationCursorError,
  TurnRunningError
} from "../../agent-runtime/index.ts"
import { forgetCloudProjectIds } from "../contract/cloudProjectIds.ts"
import type { LocalCodeProvider } from "../contract/CodeRequestContext.ts"
import { localCodeInTime, whyLocalIsMissing } from "../contract/localCodeInTime.ts"
import { aCodeEndpoint, aLocalCode, aSession } from "../fixtures/aCodeEndpoint.ts"
import { AppServerConfigWriteError } from "../local/creation/SessionSettings.ts"
import type { LocalCode } from "../local/LocalCode.ts"

type Coding = Awaited<ReturnType<typeof startCoding>>

/**
 * Both are filled before the tests run, so they can be read inside a test but not in the tables of
 * `it.each`, which are built earlier. That is why those tables say "cloud" instead of a real id.
 */
let cloud: Coding
let inCloud: Awaited<ReturnType<Coding["client"]["sessions"]["list"]["query"]>>["items"]
beforeAll(async () => {
  cloud = await startCoding()
  const projectId = codeProjectIds.webShop
  inCloud = (await cloud.client.sessions.list.query({ projectId, limit: 100 })).items
})
afterAll(() => cloud[Symbol.asyncDispose]())

/** On this machine, and behind it the cloud's web shop. */
const shop = {
  id: "shop",
  name: "Shop",
  rootPaths: ["/shop"],
  cloud: { state: "backed", projectId: codeProjectIds.webShop }
} as const
const harbour = { id: "harbour", name: "Harbour", rootPaths: ["/harbour"] }

/** A cloud that can't be reached. */
async function awayCloud(): Promise<Coding["client"]> {
  await using gone = await startCoding()
  return gone.client
}

/**
 * Makes success and failure comparable as one value. An error that did not come through tRPC is
 * returned whole, so that a failed expectation shows it instead of hiding it behind a code.
 */
const codeOf = (call: Promise<unknown>): Promise<unknown> =>
  call.then(
    () => "answered",
    (error: unknown) => (error instanceof TRPCClientError ? error.data.code : error)
  )

it("pages through the sessions of this machine and of the cloud as one list", async () => {
  // Each local session has the same `bumpedAt` as one in the cloud. With ties across both sources
  // and pages of four, a cursor that held the time alone could skip or repeat sessions.
  const sessions = inCloud
    .slice(0, 6)
    .map(({ bumpedAt }, place) => aSession({ id: `here ${place}`, projectId: "shop", bumpedAt }))
  const { page } = aCodeEndpoint(cloud.client, aLocalCode({ sessions, projects: [shop] }))
  const ids: string[] = []
  let cursor: string | null = null
  do {
    const input = { projectId: "shop", limit: 4, cursor }
    const { items, nextCursor } = await page.sessions.list.query(input)
    // When the answer was lost, the page asks again.
    expect((await page.sessions.list.query(input)).items).toEqual(items)
    // Sessions from the cloud must also carry the local project's id, since the page asked for
    // "shop" and knows the project by that name.
    expect(items.map(({ projectId }) => projectId)).toEqual(items.map(() => "shop"))
    ids.push(...items.map(({ id }) => id))
    cursor = nextCursor
  } while (cursor)
  // Both sides are sorted, so this finds lost and repeated sessions but says nothing about their
  // order.
  expect(ids.toSorted()).toEqual([...inCloud, ...sessions].map(({ id }) => id).toSorted())
})

it("lists what is here while the cloud is away, and then says that there is more", async () => {
  const local = aLocalCode({ sessions: [aSession({ projectId: "shop" })], projects: [shop] })
  const { page } = aCodeEndpoint(await awayCloud(), local)
  const { items, nextCursor } = await page.sessions.list.query({ projectId: "shop" })
  expect(items.map(({ id }) => id)).toEqual(["here"])
  // The first page succeeded with local sessions alone. Its cursor leads to the part that only the
  // cloud can give, and there the failure has to show.
  const rest = page.sessions.list.query({ projectId: "shop", cursor: nextCursor })
  expect(await codeOf(rest)).toBe("SERVICE_UNAVAILABLE")
})

/**
 * The runtime did answer here, but with a refusal. That differs from `fail` further down, where
 * the connection itself is lost.
 */
const refuse = async () => Promise.reject(new AppServerResponseError("not_found", "No project"))

// In both rows this machine has nothing to show for the project. An empty list or a count of zero
// would then claim something that only the cloud can know.
it.each([
  { here: "does not know", operations: { list: refuse, count: refuse } },
  { here: "has no sessions of", operations: {} }
])("calls no project empty that this machine $here while the cloud is away", async (row) => {
  const local = aLocalCode(row)
  const { page } = aCodeEndpoint(await awayCloud(), local)
  const input = { projectId: codeProjectIds.webShop }
  expect(await codeOf(page.sessions.list.query(input))).toBe("SERVICE_UNAVAILABLE")
  expect(await codeOf(page.sessions.count.query(input))).toBe("SERVICE_UNAVAILABLE")
  expect(await codeOf(page.sessions.listPinned.query({}))).toBe("SERVICE_UNAVAILABLE")

  // The same local runtime with a cloud that answers gives the full list and no further cursor, so
  // the refusals above came from the cloud's absence alone.
  const reached = aCodeEndpoint(cloud.client, local).page
  const { items, nextCursor } = await reached.sessions.list.query({ ...input, limit: 100 })
  expect([items.length, nextCursor]).toEqual([inCloud.length, null])
})

it("waits for a silent cloud only while it has nothing to show", async () => {
  const asked: string[] = []
  // A client whose only link never sends a result. It notes the path of each call and fails it
  // once the `others` promise in the call's context is fulfilled. If that promise is rejected or
  // stays open, the call stays open too.
  const silent = createTRPCClient<CodeRouter>({
    links: [
      () =>
        ({ op: { context, path } }) =>
          observable((observer) => {
            asked.push(path)
            const giveUp = (): void => observer.error(TRPCClientError.from(new Error("Silence")))
            ;(context["others"] as Promise<unknown>).then(giveUp, () => {})
          })
    ]
  })
  const local = aLocalCode({ sessions: [aSession({ projectId: "shop" })], projects: [shop] })
  const { page } = aCodeEndpoint(silent, local)
  const [sessions, count, projects, hosts] = await Promise.all([
    page.sessions.list.query({ projectId: "shop" }),
    page.sessions.count.query({ projectId: "shop" }),
    page.projects.list.query({}),
    page.hosts.list.query({})
  ])
  expect(sessions.items.map(({ id }) => id)).toEqual(["here"])
  expect([count, projects.items, hosts.hosts]).toMatchObject([
    { count: 1 },
    [{ id: "shop" }],
    [{ kind: "local" }]
  ])
  // Each of the four queries has asked the cloud at least once on average, so the local answers
  // above were not reached by leaving it out.
  expect(asked.length).toBeGreaterThanOrEqual(4)

  // Without local sessions there is nothing to show, so the list has to stay open for as long as
  // the cloud is silent.
  const empty = aCodeEndpoint(silent, aLocalCode({ projects: [shop] }))
  const answer = vi.fn()
  // One mock takes both outcomes, so a rejection would be noticed as well as an answer.
  empty.page.sessions.list.query({ projectId: "shop" }).then(answer, answer)
  // Another complete round trip serves as the waiting time: once it has come back, the list has
  // had its chance to settle too early.
  await empty.page.hosts.list.query({})
  expect(answer).not.toHaveBeenCalled()
})

// The file row uses this test's own path, which certainly exists and is not a folder. The last row
// is relative, so what it meant would depend on the working directory of the process.
it.each([
  { what: "nothing", rootPath: "" },
  { what: "a folder that is not there", rootPath: "/nowhere/at/all" },
  { what: "a file", rootPath: import.meta.filename },
  { what: "a path from somewhere", rootPath: "." }
])("makes no project of $what", async ({ rootPath }) => {
  const { page } = aCodeEndpoint(cloud.client, aLocalCode({}))
  const made = page.projects.createLocal.mutate({ rootPath, name: "Nothing" })
  expect(await codeOf(made)).toBe("BAD_REQUEST")
})

// A root that can't be read still gets "worktree". Only a root that was read and has no git
// narrows the offer to "folder".
it.each([
  { what: "a repository", root: { git: {} }, offered: "worktree" },
  { what: "a folder without git", root: {}, offered: "folder" },
  { what: "a folder that nobody can read now", root: null, offered: "worktree" }
])("offers copies for sessions of $what: $offered", async ({ root, offered }) => {
  // A missing root makes the inspection throw, which stands for a disk that does not answer.
  // Otherwise the row's `git` entry, or its absence, is all that differs.
  const inspectRoot = async () => {
    if (!root) throw new Error("The disk sleeps")
    return {
      eligible: true,
      root: { directoryPath: "/harbour", directoryName: "harbour", ...root }
    }
  }
  const projectLinks = { inspectRoot } as unknown as LocalCode["projectLinks"]
  const local = { ...aLocalCode({ projects: [harbour] }), projectLinks }
  // The runtime starts with this question.
  const { page } = aCodeEndpoint(cloud.client, local, { getRunningBackend: () => null })
  const { local: capability } = await page.hosts.capabilities.query({ projectId: "harbour" })
  expect(capability).toBe(offered)
})

it("asks the cloud nothing about a project that it does not know", async () => {
  // `harbour` has no `cloud` entry, unlike `shop`. The count must therefore come out as 1 although
  // any question to this cloud would fail.
  const local = aLocalCode({ sessions: [aSession()], projects: [harbour] })
  const { page } = aCodeEndpoint(await awayCloud(), local)
  expect(await page.sessions.count.query({ projectId: "harbour" })).toEqual({ count: 1 })
})

const fail = async () => Promise.reject(new AppServerConnectionError({ message: "Gone" }))
// The rows separate three outcomes for an id: found, surely unknown, and undecidable. "here" is
// undecidable while the runtime is away or failing, and becomes NOT_FOUND once this machine is not
// allowed to hold sessions at all.
it.each([
  { runtime: "runs", id: "here", found: "answered" },
  { runtime: "runs", id: "nowhere", found: "NOT_FOUND" },
  { runtime: "starts", id: "cloud", found: "answered" },
  { runtime: "is away", id: "cloud", found: "answered" },
  // It may well be on this machine.
  { runtime: "is away", id: "here", found: "SERVICE_UNAVAILABLE" },
  { runtime: "fails", id: "here", found: "SERVICE_UNAVAILABLE" },
  { runtime: "is not allowed", id: "here", found: "NOT_FOUND" }
])("finds $id while the runtime $runtime: $found", async ({ runtime, id, found }) => {
  const local = aLocalCode({
    sessions: [aSession()],
    ...(runtime === "fails" && { operations: { byId: fail } })
  })
  // "starts" never settles, so a session of the cloud must be found without the runtime. "is away"
  // and "is not allowed" both yield no runtime and differ only in whether this machine can be
  // offered as a host. The remaining rows keep the endpoint's defaults.
  const { page } = aCodeEndpoint(cloud.client, local, {
    ...(runtime === "starts" && {
      getRunningBackend: () => null,
      getOrStart: () => new Promise(() => {})
    }),
    ...(runtime.startsWith("is") && {
      getRunningBackend: () => null,
      getOrStart: async () => null,
      canOfferLocalHost: () => runtime === "is away"
    })
  })
  const sessionId = id === "cloud" ? inCloud[0]!.id : id
  expect(await codeOf(page.sessions.byId.query({ id: sessionId }))).toBe(found)
})

it("waits for a runtime that is slow to start, and only once", async () => {
  // Faked time lets the long wait pass at once. The real timers are put back even when an
  // expectation fails, so that later tests don't hang.
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const start = Promise.withResolvers<LocalCode>()
  // All calls share this one provider, whose start stays pending until the test resolves it.
  const localCodeProvider = { getOrStart: () => start.promise } as unknown as LocalCodeProvider
  const ask = () => localCodeInTime({ localCodeProvider })
  const first = ask()
  // Five seconds must be enough for the first call to give up. The second gets a single
  // millisecond, which it can only meet if it does not wait all over again.
  await vi.advanceTimersByTimeAsync(5000)
  expect(await first).toBeNull()
  const second = ask()
  await vi.advanceTimersByTimeAsync(1)
  expect(await second).toBeNull()
  // While the start is still pending, the reason is "coming", which is neither a failure nor a
  // refusal.
  expect(await whyLocalIsMissing({ localCodeProvider })).toBe("coming")
  const local = aLocalCode({})
  // Having given up twice must not stick: as soon as the start is fulfilled, the next call returns
  // the runtime.
  start.resolve(local)
  expect(await ask()).toBe(local)
})

// The cloud's projects are listed in both rows. Missing folders are only mentioned when this
// machine could have had some, so a runtime that is not allowed leaves the field undefined.
it.each([
  { runtime: "did not start", foldersMissing: "away" },
  { runtime: "is not allowed", foldersMissing: undefined }
])("says what its projects lack while the runtime $runtime", async (row) => {
  const { page } = aCodeEndpoint(cloud.client, null, {
    getRunningBackend: () => null,
    canOfferLocalHost: () => row.runtime === "did not start"
  })
  const { items, foldersMissing } = await page.projects.list.query({})
  expect(items.map(({ id }) => id)).toContain(codeProjectIds.webShop)
  expect(foldersMissing).toBe(row.foldersMissing)
})

it.each([
  { runtime: "starts", answer: "answered" },
  { runtime: "does not start", answer: "SERVICE_UNAVAILABLE" }
])("begins a session in the cloud when the runtime $runtime: $answer", async (row) => {
  // These ids outlive a single test. If "shop" were still known from an earlier one, the second
  // row might succeed without a runtime.
  forgetCloudProjectIds()
  let running: LocalCode | null = null
  const { page } = aCodeEndpoint(cloud.client, null, {
    getRunningBackend: () => running,
    // Starting also sets `running`, so that afterwards `getRunningBackend` returns the same
    // runtime that `getOrStart` gave.
    getOrStart: async () =>
      row.runtime === "starts" ? (running = aLocalCode({ projects: [shop] })) : null,
    canOfferLocalHost: () => true
  })
  // The session is meant for the cloud, but "shop" is a local id. The cloud project behind it is
  // found in the runtime's project list, hence the failure when there is no runtime. The key
  // differs by row because both rows share one cloud.
  const created = page.sessions.create.mutate({
    projectId: "shop",
    hostKind: "cloud-sandbox",
    idempotencyKey: row.runtime,
    content: [{ type: "text", text: "What is in here?" }]
  })
  expect(await codeOf(created)).toBe(row.answer)
})

it("refuses for a session of the cloud what only this machine can do", async () => {
  // The local runtime is up, so the refusal is due to where the session lives and not to a missing
  // runtime.
  const { page } = aCodeEndpoint(cloud.client, aLocalCode({}))
  const fork = page.sessions.fork.mutate({ sessionId: inCloud[0]!.id, idempotencyKey: "one" })
  await expect(fork).rejects.toMatchObject({
    message: "Cloud session forking is not implemented yet",
    data: { code: "METHOD_NOT_SUPPORTED", reason: "not_served_here" }
  })
})

const anAnnotation = (sessionId: string): UserContentInput => ({
  type: "annotation",
  comment: "Why?",
  target: {
    sessionId,
    messageId: "one",
    anchor: { textBefore: "", selectedText: "so", textAfter: "" }
  }
})
// One foreign annotation among good ones is enough to refuse the message. With support switched
// off, a message without annotations still goes through, because support matters only once there
// is one.
it.each([
  { content: [anAnnotation("here")], supported: true, answer: "answered" },
  {
    content: [anAnnotation("here"), anAnnotation("there")],
    supported: true,
    answer: "BAD_REQUEST"
  },
  { content: [anAnnotation("here")], supported: false, answer: "FORBIDDEN" },
  { content: [], supported: false, answer: "answered" }
])("takes comments of the session itself: $answer", async ({ content, supported, answer }) => {
  // The edit itself does nothing, so "answered" means that the checks before it let the content
  // pass.
  const local = aLocalCode({
    sessions: [aSession()],
    operations: { editMessage: async () => {} }
  })
  const { page } = aCodeEndpoint(cloud.client, local, { supportsAnnotations: () => supported })
  const edit = page.sessions.editMessage.mutate({
    sessionId: "here",
    entryId: "one",
    content,
    stopBackgroundProcesses: false,
    idempotencyKey: "one"
  })
  expect(await codeOf(edit)).toBe(answer)
})

// Each row pairs an error of the runtime with the fields a page receives. `env_key` arrives as
// `envKey`, and an issue at `objective` with the text "Too long" becomes the message "objective:
// Too long". Where no message is given, the error's own text must arrive unchanged.
it.each<{ failure: Error; data: object; message?: string }>([
  {
    failure: new AppServerResponseError("stale_turn", "Too late"),
    data: { code: "CONFLICT", appServerCode: "stale_turn" }
  },
  {
    failure: new AppServerResponseError("unauthorized", "No", { provider: "p", env_key: "P_KEY" }),
    data: { code: "UNAUTHORIZED", reason: "provider_key_missing", envKey: "P_KEY" }
  },
  {
    failure: new AppServerResponseError("invalid_params", "Wrong", {
      errorCount: 1,
      issues: [{ path: ["objective"], message: "Too long" }]
    }),
    data: { code: "BAD_REQUEST", inputIssues: [{ path: ["objective"], message: "Too long" }] },
    message: "objective: Too long"
  },
  {
    failure: new AppServerConfigWriteError("conflict", "Busy"),
    data: { code: "CONFLICT", reason: "config_change_refused", configChangeReason: "agent_busy" }
  },
  {
    failure: new AppServerConnectionError({ message: "Gone" }),
    data: { code: "SERVICE_UNAVAILABLE" }
  },
  { failure: new TurnRunningError(), data: { code: "BAD_REQUEST", reason: "turn_running" } },
  {
    failure: new InvalidPaginationCursorError(),
    data: { code: "BAD_REQUEST", reason: "cursor_gone" }
  }
])(
  "tells pages what they need to know of: $failure.message",
  async ({ failure, data, message }) => {
    const messages = () => Promise.reject(failure)
    const local = aLocalCode({ sessions: [aSession()], operations: { messages } })
    const { page } = aCodeEndpoint(cloud.client, local)
    await expect(page.sessions.messages.query({ sessionId: "here" })).rejects.toMatchObject({
      message: message ?? failure.message,
      data
    })
  }
)

it("ends the stream of a session when its page has gone", async () => {
  // Goes up when a stream begins and comes down only after its signal has aborted, so it counts
  // the streams still held open.
  let followers = 0
  const local = aLocalCode({
    sessions: [aSession()],
    operations: {
      async *subscribe(_, signal) {
        followers++
        yield { id: "0", data: [] }
        await new Promise((resolve) => signal.addEventListener("abort", resolve))
        followers--
      }
    }
  })
  const { page } = aCodeEndpoint(cloud.client, local)
  // Many reloads in a row, so that streams left behind would add up instead of passing as one late
  // ending.
  for (let reload = 0; reload < 100; reload++) {
    const onData = vi.fn()
    const subscription = page.sessions.events.subscribe({ sessionId: "here" }, { onData })
    const isOpen = () => expect(onData).toHaveBeenCalledWith({ id: "0", data: [] })
    // Waiting for the first event makes sure that the generator has really begun. Unsubscribing
    // earlier could leave it unstarted and prove nothing.
    await vi.waitFor(isOpen, { interval: 2 })
    subscription.unsubscribe()
  }
  // The abort reaches the generator some time after `unsubscribe` returns, so the count is polled.
  await vi.waitFor(() => expect(followers).toBe(0))
})

it("tells pages what changes here and in the cloud", async () => {
  const { page, notifications } = aCodeEndpoint(cloud.client, aLocalCode({ projects: [shop] }))
  // A set, because the block below may publish the same change several times.
  const told = new Set<string>()
  const onData = ({ data: { type, data } }: TrackedEvent<Notification>) => {
    const { id, projectId } = data as { readonly id: string; readonly projectId: string }
    told.add(`${type} ${id} ${projectId}`)
  }
  const subscription = page.notifications.events.subscribe({}, { onData })
  const { id, projectId } = inCloud[0]!
  // The subscription may not be listening yet when the first change is made, so both changes are
  // repeated until each has been told.
  await vi.waitFor(async () => {
    await cloud.client.sessions.update.mutate({ id, projectId, title: "Another title" })
    notifications.publish({ type: "session_updated", data: aSession() })
    expect([...told]).toContain("session_updated here harbour")
    // The change was made under the cloud's project id but must arrive under "shop", the id by
    // which the page knows that project.
    expect([...told]).toContain(`session_updated ${id} shop`)
  })
  subscription.unsubscribe()
})

it("goes on to tell what changes here while the cloud is away", async () => {
  const { page, notifications } = aCodeEndpoint(await awayCloud(), aLocalCode({}))
  const told: unknown[] = []
  const onData = ({ data }: TrackedEvent<Notification>) => void told.push(data.data)
  const subscription = page.notifications.events.subscribe({}, { onData })
  const away = { source: "cloud", isReachable: false }
  // The notice about the cloud is awaited before anything is published, which fixes the order. The
  // local change that follows proves that the stream outlived the cloud's failure.
  await vi.waitFor(() => expect(told).toEqual([away]))
  notifications.publish({ type: "session_updated", data: aSession() })
  await vi.waitFor(() => expect(told).toEqual([away, aSession()]))
  subscription.unsubscribe()
})
