/*
 * Measures a built files layer process against yardsticks: rsync for bulk changes, the bare
 * emulator for searches, its own time at half the size for making files, and a fixed figure for
 * memory. The programs, folders and files are prepared while the module loads, so they stay out of
 * the measured times. Commands go through `bash`, which throws when one fails, lest a failed run
 * pass for a fast one. Runs that change or make many files undo it, so that the next run finds the
 * same folder.
 */
import { Bash, OverlayFs } from "just-bash"
import { execFile, spawnSync } from "node:child_process"
import {
  cpSync,
  mkdirSync,
  mkdtempSync,
  readFileSync,
  realpathSync,
  rmSync,
  truncateSync,
  writeFileSync
} from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { promisify } from "node:util"
import { buildHelpers } from "../../../scripts/buildApp.ts"
import { installOnDebian } from "../../../scripts/installOnDebian.ts"
import { type Bench, timed } from "../../../scripts/measure.ts"
import { getLogger } from "../../base/telemetry/index.ts"
import { undoToolCall } from "../folder-undo/index.ts"
import { openFilesLayer } from "./fixtures/openFilesLayer.ts"

const run = promisify(execFile)
// `error` is set when the program couldn't be launched at all, so this installs rsync only where
// it is missing.
if (spawnSync("rsync", ["--version"]).error) {
  installOnDebian(["rsync"], "rsync, which the files layer is measured against")
}
const root = realpathSync(mkdtempSync(join(tmpdir(), "files-layer-bench-")))
const programs = join(root, "programs")
await buildHelpers(programs)

const shared = join(root, "shared")
const undoFolder = join(root, "undo")
mkdirSync(shared)
const filesLayer = await openFilesLayer({
  folder: shared,
  undoFolder,
  worker: join(programs, "files-layer.js")
})
// An exit handler can't wait for anything, so both steps are synchronous.
process.once("exit", () => {
  filesLayer.worker().kill()
  rmSync(root, { recursive: true, force: true, maxRetries: 5 })
})

let callCount = 0
async function bash(command: string) {
  // A fresh id for each call, because `undo` finds the changes by it.
  const toolCallId = `call-${++callCount}`
  const { isError, structuredContent, content, _meta } = await filesLayer.call(
    "bash",
    { command },
    { toolCallId }
  )
  if (isError === true || structuredContent?.["exitCode"] !== 0) {
    throw new Error(`${command}: ${JSON.stringify(structuredContent ?? content)}`)
  }
  const { applyMs = 0 } = (_meta?.["oska/callDiagnostics"] ?? {}) as { readonly applyMs?: number }
  return { toolCallId, applyMs }
}

async function undo(toolCallId: string): Promise<void> {
  const log = getLogger("LocalFolder")
  const outcome = await undoToolCall({ undoFolder, chatId: "chat", toolCallId, log })
  if (outcome.type !== "undone") throw new Error(`Undo: ${JSON.stringify(outcome)}`)
}

/** Makes files of 8 KB, each with words of its own. */
function fill(folder: string, count: number, word: string): string {
  for (let index = 0; index < count; index++) {
    // Index 250 goes to `part-2`, so no folder holds more than 100 files.
    const inner = join(folder, `part-${Math.floor(index / 100)}`)
    mkdirSync(inner, { recursive: true })
    writeFileSync(
      join(inner, `${index}.txt`),
      `${word} ${index} of many\n`.repeat(400).slice(0, 8192)
    )
  }
  return folder
}

fill(join(shared, "thousand"), 1000, "old")
/**
 * The same names and layout as in `thousand` with another word, so rsync has every file to
 * replace.
 */
const news = fill(join(root, "news"), 1000, "new")
const copies = join(root, "copies")

async function changeThousandFiles(): Promise<number> {
  // The time is what the process reports for applying, without the run of sed or the undo. The
  // undo brings "old" back, which the next run needs to have something to replace.
  const { toolCallId, applyMs } = await bash("sed -i s/old/new/ thousand/*/*.txt")
  await undo(toolCallId)
  return applyMs
}

async function syncThousandFiles(): Promise<number> {
  rmSync(copies, { recursive: true, force: true })
  cpSync(join(shared, "thousand"), copies, { recursive: true })
  // Only rsync is timed, not the fresh copy before it. The slash after the source makes it copy
  // the contents, not the folder itself.
  return timed(() => run("rsync", ["-a", "--inplace", "--backup", "--fsync", `${news}/`, copies]))
}

const many = fill(join(shared, "many"), 8000, "many")
/**
 * Searches the same files within this process, which gives the cost of a search without the files
 * layer.
 */
const bare = new Bash({ fs: new OverlayFs({ root: many, mountPoint: "/many" }), cwd: "/many" })

/**
 * The spaces around 4711 leave a single matching file, and the name pattern matches 80, from
 * `99.txt` to `7999.txt`. Both thus exit with 0, as `bash` demands.
 */
const searches = ['grep -rl " 4711 " .', 'find . -name "*99.txt" -size +1k']

/**
 * The undo is part of the time. Twice the files take about 2 times as long at linear cost and 4
 * times at quadratic cost, so a limit of 2.5 tells the two apart.
 */
async function makeAndUndo(count: number): Promise<number> {
  return timed(async () => {
    const { toolCallId } = await bash(
      `mkdir made; cd made; for index in $(seq ${count}); do echo $index > $index.txt; done`
    )
    await undo(toolCallId)
  })
}

/** In bytes: how much more memory the process needs for the commands than it has before. */
async function measureMemory(commands: readonly string[]): Promise<number> {
  const process = `/proc/${filesLayer.worker().pid}`
  const read = (name: string) => {
    const status = readFileSync(`${process}/status`, "utf8")
    // The kernel gives these figures in kB: "VmRSS: 51200 kB" becomes 52,428,800 bytes.
    return 1024 * Number(new RegExp(`^${name}:\\s+(\\d+)`, "m").exec(status)?.[1])
  }
  // Forgets the highest figure so far.
  writeFileSync(`${process}/clear_refs`, "5")
  const before = read("VmRSS")
  for (const command of commands) await bash(command)
  // The peak since the reset, less what was in use before the first command.
  return read("VmHWM") - before
}

export default [
  {
    name: "1,000 files of 8 KB changed by one call, from the ruling to the report (rsync)",
    measure: changeThousandFiles,
    limit: { times: 2, of: syncThousandFiles },
    runs: 5
  },
  ...searches.map((search) => ({
    name: `${search.split(" ")[0]} over 8,000 files (the bare emulator)`,
    measure: () => timed(() => bash(`cd many; ${search}`)),
    limit: { times: 2, of: () => timed(() => bare.exec(search)) },
    runs: 5
  })),
  {
    name: "1,000 files made by one call, and taken back (500)",
    measure: () => makeAndUndo(1000),
    limit: { times: 2.5, of: () => makeAndUndo(500) },
    runs: 3
  },
  {
    name: "memory to copy, move and append to a file of 1 GB",
    async measure() {
      const large = join(shared, "large.bin")
      writeFileSync(large, "")
      // Growing an empty file this way writes no data. The limit is a twentieth of its length, so
      // a command that held the whole file in memory would exceed it.
      truncateSync(large, 1_000_000_000)
      return measureMemory(["cp large.bin copy.bin", "mv copy.bin moved.bin", "echo >> moved.bin"])
    },
    limit: 50_000_000,
    unit: "bytes",
    runs: 1
  }
] satisfies Bench[]
