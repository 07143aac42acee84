/*
 * Puts questions to the metadata code against a drive tree held in memory, with C:\Users\Ada\Oska
 * as the app's data folder. Both directions count as a hit: a path inside that folder, and a path
 * that holds it from above.
 */
import { expect, it } from "vitest"
import { createMemoryAddon } from "../../disk-access/windows/fixtures/memoryAddon.ts"
import { answerMetadataQuery } from "./answerMetadataQuery.ts"

const { addon } = createMemoryAddon({
  C: { Users: { Ada: { Oska: { logs: {} }, Docs: {} } } },
  D: {}
})

// A missing path is judged by the nearest folder that stands: logs for the third case, which is
// inside the data, and Docs for the fourth, which is not.
it.each([
  { path: "C:\\Users\\Ada\\Oska", protection: "protected" },
  { path: "C:\\users", protection: "protected" },
  { path: "C:\\Users\\Ada\\Oska\\logs\\new", protection: "protected" },
  { path: "C:\\Users\\Ada\\Docs\\new", protection: "clear" },
  // Nobody has said what stands behind this drive.
  { path: "D:\\", protection: "protected" }
])("finds the app's own data at $path: $protection", ({ path, protection }) => {
  const reply = answerMetadataQuery(() => addon, {
    kind: "check_windows_data",
    requestId: "data",
    dataFolder: "C:\\Users\\Ada\\Oska",
    expectedRoots: ["\\Device\\VolumeC"],
    paths: [path]
  })
  expect(reply).toEqual({ kind: "windows_data_checked", protection })
})

it("says why it can't tell", () => {
  // The memory addon was given no drive E.
  const query = { kind: "capture_windows_folders", requestId: "capture", paths: ["E:\\"] } as const
  expect(answerMetadataQuery(() => addon, query)).toMatchObject({ reason: "unsupported_source" })
  expect(answerMetadataQuery(() => null, query)).toMatchObject({ reason: "query_failed" })
})
