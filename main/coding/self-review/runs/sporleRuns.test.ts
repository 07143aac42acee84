import { Effect, Exit, Scope, Stream } from "effect"
import { randomUUID } from "node:crypto"
import { existsSync, mkdirSync, mkdtempSync, readdirSync, rmSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { expect, it, onTestFinished, vi } from "vitest"
import type { SporleRun, SporleState } from "#shared/desktop/self-review/rpc.ts"
import { startCoding } from "../../../../stand-ins/cloud/coding/fixtures/startCoding.ts"
import { aCodeEndpoint } from "../../code-backend/fixtures/aCodeEndpoint.ts"
import { aBackend, aRequest } from "../../code-backend/local/fixtures/aBackend.ts"
import type { CodeProcedures } from "../collecting/CodeProcedures.ts"
import { SporlePlaces } from "./SporlePlaces.ts"
import { makeSporleRuns, type SporleHost } from "./SporleRuns.ts"
import { SporleRunsFile } from "./SporleRunsFile.ts"

/** This machine with a real runtime, and the cloud. */
async function startMachine() {
  // The elements are evaluated in order, so the cloud has started before the backend is made.
  const [cloud, machine] = [await startCoding(), aBackend()]
  onTestFinished(() => cloud[Symbol.asyncDispose]())
  const backend = await machine.start()
  return { codeRoutes: aCodeEndpoint(cloud.client, backend).page, folder: machine.folder }
}

function aHome(): string {
  const home = mkdtempSync(join(tmpdir(), "self-review-"))
  onTestFinished(() => rmSync(home, { recursive: true, force: true }))
  return home
}

/** The app from its start to its end, with an account shown. */
async function startApp(codeRoutes: CodeProcedures, home: string, host: Partial<SporleHost> = {}) {
  // The scope outlives the call that builds the runs. It is closed by end, which stands for
  // quitting the app.
  const scope = Scope.makeUnsafe()
  const runs = await Effect.runPromise(
    Scope.provide(
      makeSporleRuns({
        isAllowed: Effect.succeed(true),
        newRunId: randomUUID,
        codeRoutes,
        track: () => {},
        pollIntervalMs: 20,
        ...host
      }),
      scope
    )
  )
  // Stays empty until the stream gives its first value, which is why the tests wait for a state
  // instead of reading it once.
  let state: SporleState = { runs: [] }
  const follow = Stream.runForEach(runs.state, (next) => Effect.sync(() => void (state = next)))
  // Forked into the app's scope, so following stops when the app ends.
  await Effect.runPromise(Effect.forkIn(follow, scope))
  await Effect.runPromise(runs.showAccount(home))
  const end = () => Effect.runPromise(Scope.close(scope, Exit.void))
  // Hooks registered this way run in reverse order, so the app ends before aHome removes the
  // folder beneath it. A test that has already called end closes the scope a second time, which
  // does nothing.
  onTestFinished(end)
  // Functions rather than values, because state is replaced with each update. The newest run is at
  // index 0.
  return { runs, end, latest: () => state.runs[0], all: () => state.runs }
}

/**
 * A whole run takes longer than the one second that vi.waitFor allows by default.
 */
const seconds = { timeout: 30_000 }

it("finds what comes back, and leaves nothing but its findings", async () => {
  const { codeRoutes, folder } = await startMachine()
  const shop = await codeRoutes.projects.createLocal.mutate({ rootPath: folder, name: "Shop" })
  // Asked in two sessions, so that there is something that comes back.
  const prompt = "What does the shop sell?"
  const asked = [
    await codeRoutes.sessions.create.mutate(aRequest(shop.id, prompt)),
    await codeRoutes.sessions.create.mutate(aRequest(shop.id, prompt))
  ]
  const projects = async () => (await codeRoutes.projects.list.query({ limit: 100 })).items.length
  // Counted with the shop in it. The same number after the run means that the agent's own project
  // is gone.
  const before = await projects()
  const home = aHome()
  const app = await startApp(codeRoutes, home)

  await Effect.runPromise(app.runs.beginSporleRun)
  // The first run is still going, so a second one is refused rather than queued.
  await expect(Effect.runPromise(app.runs.beginSporleRun)).rejects.toMatchObject({
    reason: "already_running"
  })
  await vi.waitFor(() => expect(app.latest()?.finishedAt).toEqual(expect.any(String)), seconds)
  const run = app.latest()!
  expect(run).toMatchObject({ status: "succeeded", failure: null })
  // Found by its quote, since the ids of findings are not known beforehand.
  const finding = run.bottlenecks.find(({ evidence }) => evidence[0]?.quote === prompt)!
  // Compared as sets, because the order of the evidence does not matter here.
  expect(new Set(finding.evidence.map(({ session }) => session?.id))).toEqual(
    new Set(asked.map(({ id }) => id))
  )
  expect(finding.project).toEqual({ id: shop.id, name: "Shop" })
  expect(await projects()).toBe(before)
  // The root of the runs stays, but the workspace in it was removed.
  expect(readdirSync(join(home, "self-reviews", "runs"))).toEqual([])

  const rating = { runId: run.id, findingId: finding.id, feedback: "helpful" } as const
  await Effect.runPromise(app.runs.rateFinding(rating))
  await expect(
    Effect.runPromise(app.runs.rateFinding({ ...rating, findingId: "gone" }))
  ).rejects.toMatchObject({ _tag: "SporleFindingGone" })
  // The next app starts on the same home, so the rating it shows must have come from the disk.
  await app.end()
  const next = await startApp(codeRoutes, home)
  await vi.waitFor(() =>
    expect(next.latest()?.bottlenecks.find(({ id }) => id === finding.id)?.feedback).toBe("helpful")
  )
})

/**
 * A finished, failed run by default; a test overrides just the fields it is about.
 */
const anOldRun = (fields: Partial<SporleRun> = {}): SporleRun => ({
  id: "old",
  startedAt: "2026-12-30T10:00:00.000Z",
  finishedAt: "2026-12-30T10:10:00.000Z",
  windowStart: "2026-12-16T10:00:00.000Z",
  status: "failed",
  sessionsRead: null,
  headline: null,
  bottlenecks: [],
  failure: "no_report",
  reviewedSessions: [],
  ...fields
})

it("clears up behind a run that the app's end cut off", async () => {
  const { codeRoutes } = await startMachine()
  const places = new SporlePlaces(aHome())
  // Lies under the root of the runs, because removeLeftAgents knows a left project by its root
  // path.
  const workspace = join(places.runsRoot, "old")
  mkdirSync(workspace, { recursive: true })
  // Without an end and still "reviewing", as a run stands in the file when the app stops in the
  // middle of it.
  const cutOff = anOldRun({ finishedAt: null, status: "reviewing", failure: null })
  new SporleRunsFile(places.runsFile).save({ runs: [cutOff] })
  const left = { rootPath: workspace, name: "Sporle" }
  const { id: projectId } = await codeRoutes.projects.createLocal.mutate(left)
  const { id } = await codeRoutes.sessions.create.mutate(aRequest(projectId, "A long day"))

  const app = await startApp(codeRoutes, places.oskaHome)
  await vi.waitFor(() =>
    expect(app.latest()).toMatchObject({ status: "failed", failure: "interrupted" })
  )
  // The run is marked as interrupted separately from the clearing up, so the removal is awaited on
  // its own.
  await vi.waitFor(async () => {
    const { items } = await codeRoutes.projects.list.query({ limit: 100 })
    expect(items.map((project) => project.id)).not.toContain(projectId)
  }, seconds)
  // Needs no waiting: sessions are deleted before their project, and the project is already gone.
  await expect(codeRoutes.sessions.byId.query({ id })).rejects.toThrow()
  expect(existsSync(workspace)).toBe(false)
  // The interrupted run does not count as running, so a new one may begin and both are listed.
  await Effect.runPromise(app.runs.beginSporleRun)
  expect(app.all()).toHaveLength(2)
})

/** Coding that never answers. */
const silent = {
  projects: { list: { query: () => new Promise(() => {}) } }
} as unknown as CodeProcedures

it("shows each account its own runs, and ends what runs for another one", async () => {
  const [ada, ben] = [aHome(), aHome()]
  const app = await startApp(silent, ada)
  await Effect.runPromise(app.runs.beginSporleRun)
  // The project list never answers, so the run can't get beyond this phase by itself.
  await vi.waitFor(() => expect(app.latest()?.status).toBe("collecting"))
  await Effect.runPromise(app.runs.showAccount(ben))
  await vi.waitFor(() => expect(app.all()).toEqual([]))
  await Effect.runPromise(app.runs.showAccount(ada))
  // Switching to the other account ended the run, and that was saved for the first one.
  await vi.waitFor(() => expect(app.latest()?.failure).toBe("interrupted"))
  await Effect.runPromise(app.runs.forgetAccount)
  await vi.waitFor(() => expect(app.all()).toEqual([]))
  // With no account shown, the refusal is "not_allowed" even though agents are allowed here.
  await expect(Effect.runPromise(app.runs.beginSporleRun)).rejects.toMatchObject({
    reason: "not_allowed"
  })
})

it("keeps the newest runs, and starts none where agents may not work", async () => {
  const { oskaHome, runsFile } = new SporlePlaces(aHome())
  // Their ids go from "0", the newest, to "11", the oldest.
  const old = Array.from({ length: 12 }, (_, place) => anOldRun({ id: `${place}` }))
  new SporleRunsFile(runsFile).save({ runs: old })
  // Read again each time the effect runs, so changing it later takes effect without a new app.
  let isAllowed = false
  const app = await startApp(silent, oskaHome, { isAllowed: Effect.sync(() => isAllowed) })
  await expect(Effect.runPromise(app.runs.beginSporleRun)).rejects.toMatchObject({
    reason: "not_allowed"
  })
  isAllowed = true
  await Effect.runPromise(app.runs.beginSporleRun)
  // The new run has a random UUID, known by its hyphens. It pushes out "11", so twelve runs
  // remain.
  await vi.waitFor(() =>
    expect(app.all().map(({ id }) => id)).toEqual([
      expect.stringMatching(/-/),
      ...old.slice(0, -1).map(({ id }) => id)
    ])
  )
})
