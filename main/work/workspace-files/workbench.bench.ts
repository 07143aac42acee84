/*
 * Measures how following and searching many files holds up the event loop, and how the time of a
 * search grows with their number. The folders are made once, as the file loads, so making them is
 * in none of the results.
 */
import { Effect, Stream } from "effect"
import { execFileSync } from "node:child_process"
import { mkdirSync, mkdtempSync, writeFileSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { monitorEventLoopDelay } from "node:perf_hooks"
import { type Bench, timed } from "#scripts/measure.ts"
import { followTree } from "../folder-watch/index.ts"
import { listFiles } from "./search/listFiles.ts"
import { searchNames } from "./search/searchNames.ts"

function makeFiles(folders: number, filesInEach: number): string {
  const root = mkdtempSync(join(tmpdir(), "many-"))
  for (let index = 0; index < folders; index++) {
    // Spread over 50 parents: with 4,000 folders, each part holds 80.
    const folder = join(root, `part ${index % 50}`, `folder ${index}`)
    mkdirSync(folder, { recursive: true })
    for (let file = 0; file < filesInEach; file++)
      writeFileSync(join(folder, `file ${file}.ts`), "")
  }
  execFileSync("git", ["init", "-q"], { cwd: root })
  return root
}

/** The longest time for which nothing else could run, in milliseconds. */
async function longestTask(work: () => Promise<unknown>): Promise<number> {
  const delays = monitorEventLoopDelay({ resolution: 1 })
  delays.enable()
  await work()
  delays.disable()
  // The histogram counts nanoseconds: 20,000,000 become 20.
  return delays.max / 1e6
}

const repository = makeFiles(4000, 10)
const large = makeFiles(2000, 100)
const half = makeFiles(1000, 100)
const { signal } = new AbortController()

/**
 * Files are numbered from 0 to 99 in each folder of the two larger trees, so, letter case aside,
 * one name per folder fits.
 */
const findNames = (root: string) =>
  timed(async () => searchNames(await listFiles(root, signal), "99.TS", signal))

export default [
  {
    name: "longest task while a folder of 40,000 files begins to be followed",
    measure: () =>
      // The second turn comes once all is watched.
      longestTask(() => Effect.runPromise(Stream.runDrain(Stream.take(followTree(repository), 2)))),
    limit: 20
  },
  {
    name: "longest task while a name is found in 200,000 files",
    measure: () => longestTask(() => findNames(large)),
    limit: 50
  },
  {
    name: "a name found in 200,000 files, against 100,000",
    // Twice the files may take 2.5 times as long, which leaves some room above linear growth.
    measure: () => findNames(large),
    limit: { times: 2.5, of: () => findNames(half) }
  }
] satisfies Bench[]
