/*
 * Times how long the app takes to read and list a repository's changes, set against a bare `git
 * status` on the same folder. A fresh temporary repository is filled with staged new files and
 * looked up once, outside the timing. Both sides then run the same number of rounds, so their
 * totals can be compared.
 */
import { Effect } from "effect"
import { execFile, execFileSync } from "node:child_process"
import { mkdirSync, mkdtempSync, writeFileSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { promisify } from "node:util"
import { type Bench, timed } from "#scripts/measure.ts"
import { shownLocalChanges } from "./changes/shownLocalChanges.ts"
import { makeGit } from "./makeGit.ts"

const git = makeGit(async () => process.env)

const run = promisify(execFile)

/** The list of changes against `git status` alone, several times in a row: one takes few milliseconds. */
async function listChanges(files: number, times: number): Promise<Bench> {
  const folder = mkdtempSync(join(tmpdir(), "changes-"))
  execFileSync("git", ["init", "-q"], { cwd: folder })
  for (let file = 0; file < files; file++) {
    const inner = join(folder, `folder ${file % 100}`)
    // Only the first hundred files make a folder. File 100 gives 100 % 100 = 0 and lands in
    // `folder 0`, which file 0 has made.
    if (file < 100) mkdirSync(inner)
    writeFileSync(join(inner, `a file with the number ${file}.ts`), `${file}\n`)
  }
  execFileSync("git", ["add", "-A"], { cwd: folder })
  const repository = (await Effect.runPromise(git.findRepository(folder)))!
  const list = async () => {
    const status = await Effect.runPromise(git.readStatus(repository))
    // A list that came out empty would be quick and prove nothing, so it ends the bench.
    if (shownLocalChanges(status).changes.length === 0) throw new Error("Nothing has changed")
  }
  const args = ["status", "--porcelain=v2", "-z", "--untracked-files=all"]
  // The answer for 40,000 files runs to megabytes. Node's default buffer would be exceeded, and
  // the command would be stopped with an error.
  const ask = () => run("git", args, { cwd: folder, maxBuffer: 1e9 })
  const repeatedly = (work: () => Promise<unknown>) =>
    timed(async () => {
      for (let time = 0; time < times; time++) await work()
    })
  return {
    name: `${times} lists of ${files} changes, against git status`,
    measure: () => repeatedly(list),
    limit: { times: 1.3, of: () => repeatedly(ask) }
  }
}

export default [await listChanges(10, 50), await listChanges(40_000, 3)] satisfies Bench[]
