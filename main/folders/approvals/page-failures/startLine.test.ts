/*
 * Feeds `startLine` failures at chosen times, passing the windows from each call to the next.
 */
import { expect, it } from "vitest"
import { type LineWindows, startLine } from "./startLine.ts"

it("gives a failure one line a minute, which counts the others", () => {
  let windows: LineWindows = new Map()
  const counts = [
    ["refile_prompt:ENOENT", 0],
    ["refile_prompt:ENOENT", 10],
    ["clear_answers:ENOENT", 20],
    ["refile_prompt:ENOENT", 59_999],
    ["refile_prompt:ENOENT", 60_000],
    ["refile_prompt:ENOENT", 120_000]
  ].map(([key, now]) => {
    const line = startLine({ windows, key: String(key), now: Number(now) })
    windows = line.windows
    return line.suppressedCount
  })
  // The failures at 10 and 59_999 get null and show up as 2 at 60_000, when a new window starts.
  expect(counts).toEqual([0, null, 0, null, 2, 0])
})
