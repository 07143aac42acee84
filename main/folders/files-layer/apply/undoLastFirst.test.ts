/*
 * Checks that several applied calls can be undone one after another, newest first, and that each
 * undo brings back exactly the files, contents and times from before that call. Random operations
 * run on a twin folder first and then in a copy-on-write layer, whose change set is applied to the
 * real folder. The state before each call goes onto a stack, and each undo is compared with the
 * one on top.
 */
import {
  cpSync,
  lstatSync,
  mkdirSync,
  mkdtempSync,
  realpathSync,
  rmSync,
  writeFileSync
} from "node:fs"
import { tmpdir } from "node:os"
import { dirname, join } from "node:path"
import { expect, it, onTestFinished } from "vitest"
import { undoToolCall } from "../../folder-undo/index.ts"
import { createFolderSession } from "../calls/FolderSession.ts"
import { createCopyOnWriteLayer } from "../pending/createCopyOnWriteLayer.ts"
import { randomOperations, readDisk } from "../pending/fixtures/randomOperations.ts"
import { readChangeSet } from "../pending/readChangeSet.ts"
import { applyAndFile } from "./fixtures/applyAndFile.ts"

const FILES = { "a/a": "aa", "a/b/a": "aba", "a/b/b": "abb", "b/a/c": "bac", "b/d": "bd", c: "c" }
const CALLS = ["one", "two", "three", "four"]
const OPERATIONS_PER_CALL = 6
const log = { debug() {}, info() {}, warn: console.error, error: console.error }

/** With the times of files: a folder has a new one as soon as something comes back into it. */
function readFolder(root: string): readonly string[] {
  return readDisk(root).map((line) => {
    // Cuts the path off at the first blank followed by three digits and then a blank or the end:
    // "a/b 644 x" gives "a/b".
    const stat = lstatSync(join(root, line.slice(0, line.search(/ \d{3}( |$)/))))
    return stat.isFile() ? `${line} ${Math.round(stat.mtimeMs)}` : line
  })
}

// The last one copies a folder, removes it, and puts the copy in its place.
it.each([1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 152])(
  "gives each state back when calls are undone from the last to the first (%i)",
  async (seed) => {
    // The temporary folder may itself be reached through a link, so the real path is used
    // throughout.
    const home = realpathSync(mkdtempSync(join(tmpdir(), "undo-calls-")))
    onTestFinished(() => rmSync(home, { recursive: true, force: true }))
    const [root, twin, undoFolder] = [join(home, "shared"), join(home, "twin"), join(home, "undo")]
    for (const [path, text] of Object.entries(FILES)) {
      mkdirSync(dirname(join(root, path)), { recursive: true })
      writeFileSync(join(root, path), text)
    }
    cpSync(root, twin, { recursive: true })
    const session = await createFolderSession({
      folderPath: root,
      approvedProtectedFiles: [],
      readScope: "whole_computer",
      host: {} as never
    })
    // One generator serves all four calls, so later operations build on what earlier ones did to
    // the twin.
    const operations = randomOperations(seed, twin)
    const { signal } = new AbortController()
    const script: string[] = []
    const states: (readonly string[])[] = []

    for (const toolCallId of CALLS) {
      states.push(readFolder(root))
      // Each call gets a fresh layer over the same session, and so starts from the disk as the
      // last apply left it.
      const layer = createCopyOnWriteLayer({ disk: session.files, signal })
      // The head counts nothing up: operations that cannot run or that fail on the twin are
      // skipped, and each call ends up with six that worked.
      for (let count = 0; count < OPERATIONS_PER_CALL;) {
        const operation = operations.next().value
        if (operation.canRun?.(twin) === false) continue
        try {
          operation.onDisk(twin)
        } catch {
          continue
        }
        script.push(`${toolCallId}: ${operation.told}`)
        // Outside the try, so an operation that worked on the twin but fails in the layer fails
        // the test.
        await operation.inLayer(layer.files)
        count++
      }
      layer.pending.freeze()
      const { changeSet, readPendingBytes } = readChangeSet(layer.pending)
      await applyAndFile({
        ...changeSet,
        root,
        undoFolder,
        readPendingBytes,
        folder: session.folder,
        call: { chatId: "chat", toolCallId }
      })
    }

    for (const toolCallId of CALLS.toReversed()) {
      const outcome = await undoToolCall({ undoFolder, chatId: "chat", toolCallId, log })
      // Puts every operation so far into the failure message, as the seed alone does not show what
      // was done.
      const told = `${script.join("\n")}\nundo ${toolCallId}`
      expect(outcome, told).toEqual({ type: "undone", trashedCount: 0 })
      // After undoing "four" the folder has to match the state pushed right before "four" ran, and
      // so on down to the first.
      expect(readFolder(root), told).toEqual(states.pop())
    }
  }
)
