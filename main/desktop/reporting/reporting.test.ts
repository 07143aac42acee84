/*
 * Runs reporting against a real folder and a real HTTP server on this machine, and checks its
 * helpers with tables. The outbox tests share the folder, the list of arrived bodies and the
 * status that the server answers with, all set anew before each test. Storing, sending and
 * deleting go on in the background, so a test mostly waits for a state on disk or at the server. A
 * second start on the same folder plays the next run of the app.
 */
import { existsSync, mkdirSync, mkdtempSync, readdirSync, rmSync, writeFileSync } from "node:fs"
import { createServer, type Server } from "node:http"
import type { AddressInfo } from "node:net"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { text } from "node:stream/consumers"
import { afterEach, beforeEach, expect, it, vi } from "vitest"
import { minidumpMainModule } from "./crashes/minidumpMainModule.ts"
import { scrubUrl, stripUrlQueryFromData } from "./events/scrubUrl.ts"
import { shouldDropEvent } from "./events/shouldDropEvent.ts"
import { ExternalMonitoring } from "./ExternalMonitoring.ts"
import { aMinidump } from "./fixtures/aMinidump.ts"
import { chooseNextStep } from "./outbox/chooseNextStep.ts"
import { envelopeUrl } from "./outbox/envelopeUrl.ts"

let folder: string
let server: Server
let arrived: string[]
/**
 * Read at each request, so a test can make the reporter ill or well midway.
 */
let status: number
beforeEach(async () => {
  folder = mkdtempSync(join(tmpdir(), "reporting-"))
  arrived = []
  status = 200
  server = createServer(async (request, response) => {
    const body = await text(request)
    // A body that is refused isn't recorded, so the list holds deliveries and not attempts.
    if (status === 200) arrived.push(body)
    response.writeHead(status).end()
  })
  // Port 0 lets the system pick a free one. start() reads it from the server's address, which is
  // there only once it listens.
  await new Promise<void>((resolve) => server.listen(0, "127.0.0.1", resolve))
})
afterEach(() => {
  // close() by itself lets running requests go on, so their connections are cut first.
  server.closeAllConnections()
  server.close()
  rmSync(folder, { recursive: true, force: true })
})

/** One run of the app. Somebody may sign in while it still starts. */
function start({ isAnotherAccount = false } = {}) {
  const crashDumps = join(folder, "crashes")
  mkdirSync(join(crashDumps, "pending"), { recursive: true })
  const monitoring = new ExternalMonitoring({
    queue: join(folder, "reports/queue"),
    optedOutMarker: join(folder, "reports/opted-out"),
    crashDumps
  })
  // Has to come before openOutbox, as this is the case of an account that changes while the app
  // still starts.
  if (isAnotherAccount) monitoring.changeAccount()
  const { port } = server.address() as AddressInfo
  const outbox = monitoring.openOutbox({ url: `http://127.0.0.1:${port}/`, fetch })
  const { applyExternalMonitoringPolicy: apply, changeAccount, close } = monitoring
  return { apply, changeAccount, close, add: (report: string) => outbox.add(Buffer.from(report)) }
}
/**
 * Lists names at any depth, and a queue folder that doesn't exist counts as empty. Subfolders are
 * listed too, which is why counts look at the ending of the name.
 */
const stored = (): readonly string[] => {
  const queue = join(folder, "reports/queue")
  return existsSync(queue) ? readdirSync(queue, { recursive: true, encoding: "utf8" }) : []
}
/**
 * Zero also passes when nothing has been written yet, so a test waits for the higher count before
 * it expects a drop.
 */
const isStored = (count: number) =>
  vi.waitFor(() =>
    expect(stored().filter((name) => name.endsWith(".envelope"))).toHaveLength(count)
  )
/**
 * Compares the whole list, so a duplicate or another order doesn't pass either.
 */
const hasArrived = (...reports: readonly string[]) =>
  vi.waitFor(() => expect(arrived).toEqual(reports))

it("sends nothing before the organization has said yes, also not after a crash, and then each report once", async () => {
  const first = start()
  first.add("one")
  first.add("two")
  await isStored(2)
  expect(arrived).toEqual([])

  // Nobody has closed the first one, as when the app is killed.
  const second = start()
  second.add("three")
  await isStored(3)
  expect(arrived).toEqual([])
  second.apply(true)
  await hasArrived("one", "two", "three")
  // What has been answered with 200 must also leave the disk, or the next start would send it
  // again.
  await isStored(0)
})

it("forgets what waits for an answer when the account changes, and keeps what was allowed", async () => {
  const { close, add, changeAccount, apply } = start()
  add("of a first organization, which has said nothing")
  await isStored(1)
  changeAccount()
  await isStored(0)

  // While the reporter fails, an allowed report stays on disk beside those that wait for an
  // answer. The counts below can then show which of them a change of account removes.
  status = 503
  apply(true)
  add("of a second one, which has said yes")
  await isStored(1)
  // Takes the answer back for what comes later. The second report was added under a yes and keeps
  // it, so the next change of account brings the count from two to one.
  apply(null)
  changeAccount()
  add("of a third one, which has said nothing")
  await isStored(2)
  changeAccount()
  await isStored(1)
  await close()

  // This run gets no answer at all, so its report is left on disk next to the allowed one, also
  // after close().
  const third = start()
  third.add("of a third one, when the app is killed")
  await isStored(2)
  await third.close()

  status = 200
  // The account changes before the outbox opens, so the report left without an answer must go. The
  // yes of this run mustn't cover it: only the second organization's report arrives.
  start({ isAnotherAccount: true }).apply(true)
  await hasArrived("of a second one, which has said yes")
})

it("keeps and sends nothing after a no, whatever comes later, until another start hears a yes", async () => {
  const { add, apply } = start()
  add("waits")
  await isStored(1)
  // A no must also remove a crash dump that already lies there, not just the queued reports.
  const dump = join(folder, "crashes/pending/1.dmp")
  writeFileSync(dump, aMinidump("/usr/lib/chromium"))
  apply(false)
  // Looks at names of every kind, so not even an empty subfolder may be left in the queue.
  await vi.waitFor(() => expect([existsSync(dump), stored()]).toEqual([false, []]))
  // A yes in the same run doesn't undo the no. Were "late" kept, it would turn up in the list of
  // arrivals at the end.
  apply(true)
  add("late")

  // The no has to outlast the run, so the next start must wait until the marker is on disk. That
  // start then keeps nothing until it hears a yes, which also removes the marker.
  const marker = join(folder, "reports/opted-out")
  await vi.waitFor(() => expect(existsSync(marker)).toBe(true))
  const next = start()
  next.add("before the answer")
  next.apply(true)
  next.add("after the answer")
  await hasArrived("after the answer")
  await vi.waitFor(() => expect(existsSync(marker)).toBe(false))
})

it("keeps no more than 5 MB while the reporter is away", async () => {
  status = 503
  const { close, add, apply } = start()
  apply(true)
  // 60 reports of 100,000 bytes make 6,000,000. 50 of them fill 5,000,000, so ten have to go.
  for (let report = 0; report < 60; report++) add("x".repeat(100_000))
  // The count below is taken once and without waiting, so the writing must be over by then.
  await close()
  expect(stored().filter((name) => name.endsWith(".envelope"))).toHaveLength(50)
})

const answer = (status: number, headers = {}) => ({ status, headers: new Headers(headers) })
// The pause doubles with each earlier failure: three of them give 5000 * 2 ** 3 = 40,000. With 99
// the exponent stops at 10, and the resulting 5,120,000 is cut to the longest pause of 900,000. A
// "retry-after" of 60 seconds wins because 60,000 is more than the 5000 of a first failure.
it.each([
  { when: "it has arrived", answer: answer(200), step: { isDone: true } },
  { when: "it is too large", answer: answer(413), step: { isDone: true } },
  { when: "there is no answer", answer: null, step: { isDone: false, pauseMs: 5000 } },
  { when: "the reporter is ill", answer: answer(503), step: { isDone: false, pauseMs: 5000 } },
  {
    when: "it asks for a pause",
    answer: answer(429, { "retry-after": "60" }),
    step: { isDone: false, pauseMs: 60_000 }
  },
  { when: "it fails again", answer: null, failures: 3, step: { isDone: false, pauseMs: 40_000 } },
  { when: "it never works", answer: null, failures: 99, step: { isDone: false, pauseMs: 900_000 } }
])("knows what to do with a report when $when", ({ answer, failures = 0, step }) => {
  expect(chooseNextStep(answer, failures)).toEqual(step)
})

// The last part of the path is the project. Folders before it, here "sub", stay in front of "api".
it("posts to where the reporter's address leads", () => {
  expect(envelopeUrl("https://key@reports.example/sub/7")).toBe(
    "https://reports.example/sub/api/7/envelope/?sentry_version=7&sentry_key=key"
  )
})

// Query and hash go everywhere. Below "/storage/" the name of the file goes as well.
it.each([
  { url: "https://a.example/chat", is: "https://a.example/chat" },
  { url: "https://a.example/in?code=1#x", is: "https://a.example/in" },
  { url: "https://a.example/in#id_token=1", is: "https://a.example/in" },
  { url: "https://a.example/storage/plan.pdf?sig=1", is: "https://a.example/storage/" }
])("takes out of $url what may be secret", ({ url, is }) => {
  expect(scrubUrl(url)).toBe(is)
  // The "http.query" entry must vanish as a whole, while its neighbours such as the status stay.
  const item = { category: "http", data: { url, status: 200, "http.query": "code=1" } }
  expect(stripUrlQueryFromData(item)).toEqual({ category: "http", data: { url: is, status: 200 } })
})

const offline = "net::ERR_INTERNET_DISCONNECTED"
// One exception that says something else is enough to keep the event. An empty list is kept too,
// although a plain "every" would be true for it.
it.each([
  { event: { message: offline }, isDropped: true },
  { event: { logentry: { message: offline } }, isDropped: true },
  { event: { message: "Something else" }, isDropped: false },
  { event: { exception: { values: [{ value: offline }] } }, isDropped: true },
  { event: { exception: { values: [{ value: offline }, { value: "Odd" }] } }, isDropped: false },
  { event: { exception: { values: [] } }, isDropped: false }
])("drops only what says no more than that the updater was offline: $event", (row) => {
  expect(shouldDropEvent(row.event)).toBe(row.isDropped)
})

// Rows without a name expect undefined: a dump that is broken or foreign must neither throw nor
// yield part of a name.
it.each([
  { when: "whole", dump: aMinidump("C:\\app.exe"), name: "C:\\app.exe" },
  { when: "cut short", dump: aMinidump("app").subarray(0, 90) },
  { when: "cut within its name", dump: aMinidump("app", { nameBytes: 400 }) },
  { when: "something else", dump: aMinidump("app", { signature: "ELF!" }) },
  { when: "without a list of modules", dump: aMinidump("app", { streamType: 3 }) },
  { when: "without modules", dump: aMinidump("app", { modules: 0 }) },
  { when: "empty", dump: new Uint8Array() }
])("reads which program has crashed from a dump that is $when", ({ dump, name }) => {
  expect(minidumpMainModule(dump)).toBe(name)
})
