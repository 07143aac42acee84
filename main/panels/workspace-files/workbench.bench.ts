/*
 * Measures how long listing files and finding names hold up the process, on generated trees of
 * empty files. The trees are made once, as the module loads, and the measurements below pick the
 * one of the size they need.
 */
import { execFile, execFileSync } from "node:child_process"
import { mkdirSync, mkdtempSync, writeFileSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { promisify } from "node:util"
import { type Bench, timed } from "#scripts/measure.ts"
import { longestTask } from "./bench/longestTask.ts"
import { listFiles } from "./search/listFiles.ts"
import { searchNames } from "./search/searchNames.ts"

function makeFiles(folders: number, filesInEach: number): string {
  const root = mkdtempSync(join(tmpdir(), "many-"))
  for (let index = 0; index < folders; index++) {
    // Folder 57 lands in `part 7`, so the folders are spread over 50 parents.
    const folder = join(root, `part ${index % 50}`, `folder ${index}`)
    mkdirSync(folder, { recursive: true })
    for (let file = 0; file < filesInEach; file++)
      writeFileSync(join(folder, `file ${file}.ts`), "")
  }
  execFileSync("git", ["init", "-q"], { cwd: root })
  return root
}

const run = promisify(execFile)
const repository = makeFiles(4000, 10)
const large = makeFiles(2000, 100)
const half = makeFiles(1000, 100)
const { signal } = new AbortController()

/**
 * In a folder of 100 files just `file 99.ts` can match, and the capitals need a search that
 * ignores case.
 */
const findNames = (root: string) =>
  timed(async () => searchNames(await listFiles(root, signal), "99.TS", signal))

export default [
  {
    name: "longest task while a folder of 40,000 files begins to be followed",
    measure: async () => {
      const script = join(import.meta.dirname, "bench/followFolder.ts")
      // The script has a process of its own, so this one's work does not count, and its whole
      // output must be one number.
      const { stdout } = await run(process.execPath, [script, repository])
      return Number(stdout)
    },
    limit: 20
  },
  {
    name: "longest task while a name is found in 200,000 files",
    measure: () => longestTask(() => findNames(large)),
    limit: 50
  },
  {
    name: "a name found in 200,000 files, against 100,000",
    measure: () => findNames(large),
    limit: { times: 2.5, of: () => findNames(half) }
  }
] satisfies Bench[]
