import { writeFileSync } from "node:fs"
import { join } from "node:path"
import { expect, it, vi } from "vitest"
import { aBackend, aRequest, hearNotifications } from "../fixtures/aBackend.ts"
import { storageOf } from "../fixtures/storageOf.ts"
import { LocalSessionRetirement } from "./LocalSessionRetirement.ts"

it("deletes a session that goes on under another id by the one that pages know", async () => {
  const app = aBackend()
  const backend = await app.start()
  const { id: projectId } = await backend.localProjects.create(app.folder, "Notes")
  const { id } = await backend.sessionRoutes.create(aRequest(projectId, "Look around"))
  // The turn has to come to a halt first; "blocked" is the state in which this session waits.
  await vi.waitFor(
    async () => expect((await backend.sessionRoutes.byId({ id })).status).toBe("blocked"),
    { timeout: 20_000 }
  )
  await backend.sessionRoutes.compact({ sessionId: id })
  await backend.close()

  // A second start on the same app, so the session has to be found from what was stored and not
  // from what the first backend held open.
  const next = await app.start()
  const cleared: string[] = []
  const storage = storageOf(next, cleared)
  const { snapshot } = (await storage.measureAfterChange([id]))!
  const sessionIds = snapshot!.sessions.map(({ sessionId }) => sessionId)
  // One entry under the id from creation: the compacted session must not show up under its other
  // id, or twice.
  expect(sessionIds).toEqual([id])
  const heard = hearNotifications(next)
  expect(await storage.deleteSessions(sessionIds)).toEqual({ removed: [id], kept: [] })
  expect(cleared).toEqual([id])
  await vi.waitFor(() =>
    expect(heard).toContainEqual(
      expect.objectContaining({ type: "session_deleted", data: expect.objectContaining({ id }) })
    )
  )
})

it("ends what a session has left running once somebody archives it", async () => {
  const app = aBackend()
  // The sleep lasts 600 seconds, far beyond the 10 seconds waited below, so the program can't have
  // ended by itself when the list becomes empty.
  const dev = "echo http://localhost:1/; sleep 600"
  writeFileSync(join(app.folder, "package.json"), JSON.stringify({ scripts: { dev } }))
  const backend = await app.start()
  const { id: projectId } = await backend.localProjects.create(app.folder, "Notes")
  const { id } = await backend.sessionRoutes.create({
    ...aRequest(projectId, "Start the dev server"),
    config: { approvalPolicy: "full" }
  })
  await vi.waitFor(
    async () =>
      expect(await backend.sessionRoutes.byId({ id })).toMatchObject({
        status: "blocked",
        hasRunningProgram: true
      }),
    { timeout: 20_000 }
  )
  // Shows that there is something to stop; without it the empty list at the end would prove
  // nothing.
  expect(backend.listLeftPrograms()).toEqual(["npm run dev"])
  await backend.sessionRoutes.setArchived({ id, projectId, archived: true })
  await vi.waitFor(() => expect(backend.listLeftPrograms()).toEqual([]), { timeout: 10_000 })
})

it("lets go of a session that was archived while one of its apps was asking", async () => {
  const closed: string[] = []
  // Never in need of its runtime, so only the running app request can hold back the release.
  const session = { requiresRuntime: () => false }
  const attachedSessions = {
    get: (id: string) => (closed.includes(id) ? undefined : session),
    requireForApp: async () => session,
    // With false the release for app sessions returns early, and the recorded close can come only
    // from the archive path.
    openedForAppsOnly: () => false,
    closeAttached: async (id: string) => void closed.push(id)
  }
  const backend = { attachedSessions, isClosed: () => false } as never
  // One millisecond of idle time lets the release timer fire almost at once.
  const retirement = new LocalSessionRetirement(backend, 1)
  // releaseWhenIdle runs while the count of requests is 1, so it only leaves its mark. The timer
  // armed after the request then finds the count gone and closes the session.
  await retirement.duringMcpAppRequest("session", () => retirement.releaseWhenIdle("session"))
  expect(closed).toEqual([])
  await vi.waitFor(() => expect(closed).toEqual(["session"]))
})
