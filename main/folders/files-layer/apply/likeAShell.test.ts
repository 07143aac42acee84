/*
 * Runs the same random commands twice, by a real shell in a copy of a folder and by the folder
 * shell over a copy-on-write layer, and compares what they leave. The layer's change set is
 * applied to the folder, which then has to look like the copy. At the end the apply is rolled
 * back, and the folder has to be as it was, times included.
 */
import { cpSync } from "node:fs"
import { afterAll, expect, it } from "vitest"
import { rollBackApply } from "../../folder-undo/index.ts"
import { createFolderSession } from "../calls/FolderSession.ts"
import { createCopyOnWriteLayer } from "../pending/createCopyOnWriteLayer.ts"
import { readChangeSet } from "../pending/readChangeSet.ts"
import { createFolderShell } from "../shell/createFolderShell.ts"
import { aFolder } from "./fixtures/aFolder.ts"
import { openRealShell, runRandomCommands } from "./fixtures/randomCommands.ts"
import { readTree, readTreeWithTimes } from "./fixtures/SharedFolder.ts"

const FILES = {
  "a/a": "aa",
  "a/b": "ab",
  "a/c/a": "aca",
  "a/c/b": "acb",
  "b/a": "ba",
  "b/d e": "bde",
  c: "c",
  é: "é"
}
/** 500 have run once. These few keep it so. */
const SEEDS = Array.from({ length: 12 }, (_, index) => index + 1)

const realShell = openRealShell()
afterAll(realShell.close)

it.each(SEEDS)("leaves what a real shell leaves, and takes it back (%i)", async (seed) => {
  const shared = aFolder(FILES)
  const { root } = shared
  const twin = `${root}.twin`
  cpSync(root, twin, { recursive: true })
  // Has to be read before the apply, as the rollback is measured against it.
  const before = readTreeWithTimes(root)
  const commands = await runRandomCommands({ shell: realShell, root: twin, seed, count: 8 })

  // The commands come back from the run in the twin, so the second shell gets exactly those, as
  // one script.
  const script = commands.join("\n")
  const { signal } = new AbortController()
  const session = await createFolderSession({
    folderPath: root,
    approvedProtectedFiles: [],
    readScope: "whole_computer",
    host: {} as never
  })
  const layer = createCopyOnWriteLayer({ disk: session.files, signal })
  const result = await createFolderShell(layer.files, "/local-mount").run(script, signal)
  expect(result, script).toMatchObject({ stderr: "", exitCode: 0 })
  layer.pending.freeze()
  const { changeSet, readPendingBytes } = readChangeSet(layer.pending)

  const outcome = await shared.apply(changeSet.entries, readPendingBytes)
  const told = `${script}\n${JSON.stringify(changeSet.entries, null, 1)}`
  expect(outcome, told).toEqual({ type: "applied", unsyncedVersions: 0 })
  // Compared without times, because the two shells have written at different moments.
  expect(readTree(root), told).toEqual(readTree(twin))

  const recordsFolder = shared.recordsFolder()
  const counts = await rollBackApply({ recordsFolder, mountedRoot: root, cutAt: Date.now() })
  expect(readTreeWithTimes(root), told).toEqual(before)
  expect(counts, told).toMatchObject({ kept: 0, failed: 0 })
})
