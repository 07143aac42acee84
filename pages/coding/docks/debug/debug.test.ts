/*
 * Checks what the debug panel builds on: keys of records that last while the list grows, and file
 * volumes that are merged for display but summed up in the report.
 */
import { expect, it } from "vitest"
import { flattenSessionSnapshot, type SessionVolume } from "../../../parts/session-files/index.ts"
import type { SessionDebugRecord } from "../../session/index.ts"
import { getStableRecordKeys } from "./debugRecords.ts"
import { getCodeSessionFilesystemDebugExportPayload as report } from "./describeFileSystem.ts"

const aVolume = (
  mountpoint: string,
  paths: readonly string[],
  truncated = false
): SessionVolume => ({
  mountpoint,
  snapshot: Object.fromEntries(paths.map((path) => [path, mountpoint])),
  limits: { truncated }
})

const opened = (at: number): SessionDebugRecord => ({
  type: "transport-opened",
  streamInputId: "1",
  at,
  generation: 1
})

it("gives equal records keys that stay when others come", () => {
  // The first, third and fourth are equal and share one base key, to which the later two add "#1"
  // and "#2". Another `opened(2)` at the end must change none of the four.
  const records = [opened(1), opened(2), opened(1), opened(1)]
  const keys = getStableRecordKeys(records)
  expect(new Set(keys).size).toBe(4)
  expect(keys.slice(2)).toEqual([`${keys[0]}#1`, `${keys[0]}#2`])
  expect(getStableRecordKeys([...records, opened(2)]).slice(0, 4)).toEqual(keys)
})

it("joins volumes, of which the later one wins", () => {
  // Both volumes hold /work/data/b, so three files give two merged entries, while the report
  // counts 2 + 1 = 3. One truncated volume marks the whole.
  const volumes = [aVolume("/work//", ["/a", "/data/b"]), aVolume("/work/data/", ["/b"], true)]
  expect(flattenSessionSnapshot(volumes)).toEqual({
    directories: ["/work", "/work/data"],
    snapshot: { "/work/a": "/work//", "/work/data/b": "/work/data/" },
    truncated: true
  })
  expect(report(volumes)).toEqual({
    loaded: true,
    available: true,
    volumeCount: 2,
    fileCount: 3,
    truncated: true
  })
  expect([report(undefined).loaded, report(null).loaded, report(null).available]).toEqual([
    false,
    true,
    false
  ])
})
