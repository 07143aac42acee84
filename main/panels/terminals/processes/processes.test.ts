/*
 * Checks the order in which descendants are listed, and how process rows are read, on made-up
 * tables and on the running system.
 */
import { expect, it } from "vitest"
import { collectDescendantProcessIds } from "./killDescendantProcesses.ts"
import { parseProcessTable, readProcessTable, readProcFolder } from "./readProcessTable.ts"

it("lists each process after its own descendants, and once", () => {
  const [root, a, b, a1] = [10, 11, 12, 13]
  const table = [
    { pid: a, parentPid: root },
    { pid: b, parentPid: root },
    { pid: a1, parentPid: a },
    { pid: a1, parentPid: a },
    { pid: root, parentPid: a1 },
    { pid: 99, parentPid: 1 }
  ]
  // Found in the order a, b, a1 and then reversed. The doubled row and the loop back to the root
  // add nothing.
  expect(collectDescendantProcessIds(table, root)).toEqual([a1, b, a])
})

it("reads only whole rows", () => {
  expect(
    parseProcessTable("  PID  PPID\n\n    1     0\n   12     1\n 13 -1\n14 x\n15\n16 1 1")
  ).toEqual([{ pid: 12, parentPid: 1 }])
})

// The test's own process is the one entry sure to exist.
it.skipIf(process.platform !== "linux")("finds itself, also without ps", () => {
  const self = { pid: process.pid, parentPid: process.ppid }
  expect(readProcessTable()).toContainEqual(self)
  expect(readProcFolder()).toContainEqual(self)
})
