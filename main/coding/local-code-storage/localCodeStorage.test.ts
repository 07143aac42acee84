/*
 * Checks the pure parts of the storage feature with made-up figures and no disk. The low-disk
 * alert is fed one reading after another, since each step depends on the state that the last one
 * left. The freed bytes and the entry paths are both worked out from one shared snapshot, whose
 * worktrees differ in who uses them.
 */
import { expect, it } from "vitest"
import { checkDisk, type LowDiskAlert } from "./checkDisk.ts"
import { entryPath } from "./entryPath.ts"
import { measuredFreed } from "./measuredFreed.ts"
import type { StorageSnapshot } from "./StorageSnapshot.ts"

// The readings are 1, 2, 90 and 3 free of 100, and below 10 is low. From armed, 1 shows the alert,
// 2 changes nothing, 90 clears it and 3 shows it again. A dismissed alert stays silent at 1 and 2,
// but the recovery at 90 arms it for 3.
it.each([
  {
    of: "each time that the disk runs low",
    from: "armed" as const,
    told: ["shown", null, "cleared", "shown"]
  },
  {
    of: "nothing new to who has dismissed it",
    from: "dismissed" as const,
    told: [null, null, "cleared", "shown"]
  }
])("tells $of", ({ from, told }) => {
  let alert: LowDiskAlert = { state: from, freeBytes: 0, totalBytes: 0 }
  const transitions = [1, 2, 90, 3].map((freeBytes) => {
    const step = checkDisk(alert, { freeBytes, totalBytes: 100, isLow: freeBytes < 10 })
    alert = step.alert
    return step.transition
  })
  expect(transitions).toEqual(told)
  expect(alert).toEqual({ state: "showing", freeBytes: 3, totalBytes: 100 })
})

it("tells nothing while there is room", () => {
  const armed: LowDiskAlert = { state: "armed", freeBytes: 1, totalBytes: 1 }
  const disk = { freeBytes: 50, totalBytes: 100 }
  const step = { alert: { state: "armed", ...disk }, transition: null }
  expect(checkDisk(armed, { ...disk, isLow: false })).toEqual(step)
})

const storage: StorageSnapshot = {
  sessions: [
    { sessionId: "a", archived: false, historyPath: "/histories/a" },
    { sessionId: "b", archived: false, historyPath: "/histories/b" },
    { sessionId: "old", archived: true, historyPath: "/histories/old" }
  ],
  worktrees: [
    { id: "a:1", path: "/worktrees/a", bytes: 1, sessionIds: ["a"] },
    { id: "shared", path: "/worktrees/shared", bytes: 10, sessionIds: ["a", "b"] },
    { id: "with-old", path: "/worktrees/with-old", bytes: 100, sessionIds: ["a", "old"] },
    { id: "unmeasured", path: "/worktrees/unmeasured", bytes: null, sessionIds: ["a"] },
    { id: "of-nobody", path: "/worktrees/of-nobody", bytes: 1000, sessionIds: [] }
  ],
  leftoverCleanup: { unknownFolders: [{ id: "f", path: "/worktrees/f" }] },
  other: [{ kind: "logs", path: "/logs" }]
}

// Archiving a frees 1 + 100 = 101: the worktree shared with b stays out, while the one shared with
// the already archived session counts. With b archived too, 10 more makes 111. The unmeasured
// worktree adds 0, and the one without sessions is never counted.
it.each([
  { archived: ["a"], left: [], freed: 101 },
  { archived: ["a", "b"], left: [], freed: 111 },
  { archived: ["a"], left: ["a:1"], freed: 100 },
  { archived: [], left: [], freed: 0 }
])("counts what archiving $archived has freed, with $left left", ({ archived, left, freed }) => {
  const worktrees = storage.worktrees.filter(({ id }) => left.some((other) => other === id))
  expect(measuredFreed(storage, { ...storage, worktrees }, archived)).toBe(freed)
})

// The prefix chooses the list to look in, and the rest is the id, which may hold a colon itself.
// So f is found as a folder but not as a worktree.
it.each([
  { id: "history:old", path: "/histories/old" },
  { id: "worktree:a:1", path: "/worktrees/a" },
  { id: "folder:f", path: "/worktrees/f" },
  { id: "other:logs", path: "/logs" },
  { id: "worktree:f", path: null },
  { id: "session:a", path: null },
  { id: "other", path: null }
])("finds $id at $path", ({ id, path }) => {
  expect(entryPath(storage, id)).toBe(path)
  expect(entryPath(null, id)).toBeNull()
})
