/*
 * Tests what a runtime does without being sent a message for each step: it fires loops, carries on
 * with a goal and picks up pull requests from its work's output. Each test starts a runtime and a
 * session, makes requests, and then waits for notifications or polls the state, since the work
 * goes on in the background.
 */
import { writeFileSync } from "node:fs"
import { join } from "node:path"
import { expect, it, vi } from "vitest"
import { aHome } from "../fixtures/aHome.ts"
import { readState, startSession, work } from "../fixtures/RuntimeProcess.ts"

it("sends the prompt of a loop again and again, and asks for its session once that is closed", async () => {
  const { folder, start } = aHome()
  const runtime = await start()
  const sessionId = await startSession(runtime, folder)
  const schedule = { intervalSeconds: 1, cron: null }
  const wrong = { sessionId, prompt: "Look", intervalSeconds: null, cron: "at noon" }
  // The refused request differs from a good one in its `cron`, whose text is no schedule.
  expect(await runtime.refusalOf("loops/create", wrong)).toMatchObject({
    code: "invalid_params",
    message: '"at noon" names no time'
  })
  const { loop } = await runtime.ask("loops/create", { sessionId, prompt: "Look", ...schedule })
  await runtime.until(() => {
    const fired = runtime.heard.flatMap(({ params }) => {
      const { entries = [] } = params as { entries?: { type: string; id: string }[] }
      // Only entries with an `origin` count here, and params without entries add nothing.
      return entries.flatMap((entry) => ("origin" in entry ? entry.id : []))
    })
    // The same entry can be heard more than once, so distinct ids are counted. Two of them show
    // that the loop fired again after its first time.
    return new Set(fired).size >= 2 ? fired : undefined
  })
  // The session has to be closed first: attention is asked only for one that nobody holds, and
  // whose loop is due.
  await runtime.ask("session/stop", { sessionId })
  await runtime.hear("session/attention", (params) => params.sessionId === sessionId)

  const agentConfig = { cwd: folder, workspaceRoots: [folder] }
  await runtime.ask("session/resume", { sessionId, agentConfig, historyLimit: 1, trigger: "view" })
  const loopId = loop.id
  await runtime.ask("loops/delete", { sessionId, loopId })
  // An update to the deleted loop must fail by naming the loop, not the session, as what is
  // missing.
  expect(
    await runtime.refusalOf("loops/update", { sessionId, loopId, prompt: "See" })
  ).toMatchObject({ code: "not_found", data: { reason: "loop_not_found" } })
})

it("keeps the loops of an archived session waiting until it is back", async () => {
  const { folder, start } = aHome()
  const runtime = await start()
  const sessionId = await startSession(runtime, folder)
  const schedule = { prompt: "Look", intervalSeconds: 1, cron: null }
  const { loop } = await runtime.ask("loops/create", { sessionId, ...schedule })
  await runtime.ask("session/archive", { sessionId, archived: true })
  const countTurns = async () => (await readState(runtime, sessionId)).turns?.length ?? 0
  // The first turn may have begun before the session was archived.
  const turns = await countTurns()
  // Waits until 1.1 seconds past the planned time, longer than the interval of 1 second. Before
  // that, an unchanged count would prove nothing.
  await vi.waitUntil(() => Date.now() > Number(loop.nextFireAt) + 1100)
  expect(await countTurns()).toBe(turns)
  await runtime.ask("session/archive", { sessionId, archived: false })
  // Nothing is created anew here, so a further turn shows that the loop outlasted the archive.
  await vi.waitUntil(async () => (await countTurns()) > turns)
})

it("works for a goal by itself, until it seems to get nowhere", async () => {
  const { folder, start } = aHome()
  const runtime = await start()
  const sessionId = await startSession(runtime, folder)
  const { goal } = await runtime.ask("goals/set", {
    sessionId,
    idempotencyKey: "goal",
    objective: "Know what is here"
  })
  // The goal's id is right and only the revision is stale, so the conflict comes from the
  // revision. The new key keeps this from passing as a repeat of the first request.
  expect(
    await runtime.refusalOf("goals/set", {
      sessionId,
      idempotencyKey: "other",
      expectedGoalId: goal.goalId,
      expectedRevision: "older",
      objective: "Something else"
    })
  ).toMatchObject({ code: "conflict" })
  // No message is sent in between; the runtime has to pause the goal on its own.
  await runtime.hear(
    "session/state/updated",
    ({ changes }) => changes?.session?.goal?.status === "paused"
  )
  const { session, turns = [], history = [] } = await readState(runtime, sessionId)
  expect(session.goal?.tokensUsed).toBeGreaterThan(0)
  expect(turns.length).toBeGreaterThan(1)
  // Each turn's input must be a notice in the history, which shows that no user message began it.
  // Notices that began no turn may be there too.
  const begun = history.flatMap((entry) => (entry.type === "notice" ? entry.id : []))
  expect(begun).toEqual(expect.arrayContaining(turns.map(({ inputEntryId }) => inputEntryId)))
})

it("lists the pull requests that its work has brought", async () => {
  const { folder, start } = aHome()
  // The script's output is where the pull request is named; its number 12 has to come back in the
  // artifact's details.
  const scripts = { test: "echo Opened https://github.com/oska/app/pull/12" }
  writeFileSync(join(folder, "package.json"), JSON.stringify({ scripts }))
  const runtime = await start()
  const sessionId = await startSession(runtime, folder)
  await work(runtime, sessionId, "Fix the failing test")
  const { artifact } = await runtime.hear("artifacts/updated", ({ kind }) => kind === "created")
  expect(artifact).toMatchObject({ provider: "github", details: { pullRequestNumber: 12 } })
  const { externalKey, id: artifactId } = artifact

  const set = { sessionId, externalKey, enabled: true }
  await runtime.ask("subscriptions/set", set)
  expect(await runtime.ask("subscriptions/list", { sessionId })).toMatchObject({
    available: true,
    subscriptions: [{ externalKey, enabled: true, enabledBy: "user" }]
  })
  // Asks the session list for the same pull request, which must carry the key that the artifact
  // had.
  const query = { sessionIds: [sessionId], limit: 1, include: ["pullRequests" as const] }
  expect((await runtime.ask("session/list", query)).pullRequests).toMatchObject([{ externalKey }])

  const dismiss = { sessionId, artifactId, action: { type: "dismiss" as const } }
  await runtime.ask("artifacts/runAction", dismiss)
  // The second dismissal must succeed as well, though the artifact is already dismissed.
  await runtime.ask("artifacts/runAction", dismiss)
  expect((await runtime.ask("artifacts/list", { sessionId })).artifacts).toEqual([])
})
