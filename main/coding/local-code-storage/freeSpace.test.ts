/*
 * Starts a real local backend on a small project and checks that the byte counts shown to the user
 * agree with what vanishes from the disk. Three sessions are begun, each asking for its own
 * worktree, and one of them gets a file that is committed nowhere. The test then archives and
 * afterwards deletes, and around each step compares the estimate made from a snapshot with the
 * folders' measured size. The order matters: each estimate needs a snapshot taken before the step
 * that it foretells.
 */
import { lstatSync, readdirSync, writeFileSync } from "node:fs"
import { dirname, join } from "node:path"
import { expect, it, vi } from "vitest"
import {
  estimateArchive,
  estimateDeleteSelection
} from "../../../pages/places/settings/local-coding/storage/examples/promises.ts"
import { aBackend, aRequest } from "../code-backend/local/fixtures/aBackend.ts"
import { storageOf } from "../code-backend/local/fixtures/storageOf.ts"
import { LocalCodeStorage } from "./LocalCodeStorage.ts"

/**
 * Uses lstat, so a link counts with its own size and not with that of its target. Folders
 * themselves count nothing.
 */
const sizeOnDisk = (folder: string): number =>
  readdirSync(folder, { recursive: true, withFileTypes: true })
    .filter((entry) => !entry.isDirectory())
    .reduce((sum, { parentPath, name }) => sum + lstatSync(join(parentPath, name)).size, 0)

const request = { source: "review", suggestedCount: null, estimatedFreedBytes: 0 } as const

it("frees on the disk what it has promised, and leaves work that is committed nowhere", async () => {
  const host = aBackend({ "notes.md": "One\n", "picture.raw": "x".repeat(300_000) })
  const backend = await host.start()
  const cleared: string[] = []
  const coding = storageOf(backend, cleared)
  const storage = new LocalCodeStorage({ reveal: async () => {}, track: () => {} })
  const { id: projectId } = await backend.localProjects.create(host.folder, "Notes")
  const begin = async (prompt: string, more: object = {}): Promise<string> => {
    const worktree = { kind: "auto" as const, prompt }
    const session = await backend.sessionRoutes.create(
      aRequest(projectId, "What is in here?", { worktree, ...more })
    )
    // A session is ready for the next step once its turn is over and it waits, which shows as
    // blocked.
    await vi.waitFor(
      async () =>
        expect((await backend.sessionRoutes.byId({ id: session.id })).status).toBe("blocked"),
      { timeout: 20_000 }
    )
    return session.id
  }
  const clean = await begin("Leave it as it is")
  const started = await begin("Help with it", { startedBySessionId: clean })
  const changed = await begin("Change something")
  const { cwd = "" } = await backend.sessionRoutes.byId({ id: changed })
  writeFileSync(join(cwd, "new.md"), "Nowhere else\n")

  const before = (await coding.measureAfterChange([changed]))?.snapshot
  if (!before) throw new Error("Nothing was measured")
  // Histories lie side by side in one folder, while a worktree lies two levels below the folder
  // that is measured.
  const histories = dirname(before.sessions[0]!.historyPath)
  const home = dirname(dirname(before.worktrees[0]!.path))
  const taken = () => sizeOnDisk(home) + sizeOnDisk(histories)

  const full = taken()
  const promised = estimateArchive([clean, started, changed], before)
  // More than two copies of the 300,000-byte picture.
  expect(promised.bytes).toBeGreaterThan(600_000)
  // Only two sessions are named here; the started one has to come along with the session that
  // started it.
  const { archived } = await storage.archive(coding, { ...request, sessionIds: [clean, changed] })
  expect(archived.toSorted()).toEqual([clean, started, changed].toSorted())
  expect(full - taken()).toBe(promised.bytes)

  const afterArchive = (await coding.measureAfterChange(archived))?.snapshot
  if (!afterArchive) throw new Error("Nothing was measured")
  const left = taken()
  const gone = [clean, started, changed]
  const answer = await storage.deleteSessions(coding, { ...request, sessionIds: gone })
  expect(answer).toEqual({
    removed: gone,
    kept: [],
    freedBytes: left - taken(),
    freedBytesAtLeast: false
  })
  expect(estimateDeleteSelection(gone, afterArchive)?.bytes).toBe(answer.freedBytes)
  expect(cleared).toEqual(gone)
  // The uncommitted file has outlived both the archiving and the deletion of its session.
  expect(readdirSync(cwd)).toContain("new.md")
})
