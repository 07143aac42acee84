// @ts-check
// The one script that the machine's own Node runs: it brings the packages, among them the pinned
// Node, and hands over to it. Plain JavaScript, since Node 20 reads no TypeScript.
import { spawn, spawnSync } from "node:child_process"
import { readFileSync, writeFileSync } from "node:fs"
import { join } from "node:path"
import { isBuiltFrom, sourcesStamp } from "./freshness.mjs"

const root = join(import.meta.dirname, "..")
process.chdir(root)
const pinnedNode = join(
  "node_modules",
  "node",
  "bin",
  process.platform === "win32" ? "node.exe" : "node"
)
const [command = "start", ...rest] = process.argv.slice(2)

installPackages()
if (command === "start") {
  if (!isBuiltFrom(sourcesStamp())) runToEnd(["scripts/prepare.ts"])
  const startStandIns = new URL("startStandIns.mjs", import.meta.url).href
  handOver(["--import", startStandIns, "dist/main/start.js", ...rest])
} else {
  handOver([`scripts/${command}.ts`, ...rest])
}

function installPackages() {
  const stampFile = "node_modules/.installed-lock"
  const lock = readFileSync("package-lock.json", "utf8")
  if (readOrEmpty(stampFile) === lock) return
  console.log("Installing packages …")
  // Packages for the pinned Node warn about an older one, a screenful at a time.
  const args = ["ci", "--no-audit", "--no-fund", "--loglevel=error"]
  const npm = process.env["npm_execpath"]
  const done = npm
    ? spawnSync(process.execPath, [npm, ...args], { stdio: "inherit" })
    : spawnSync(`npm ${args.join(" ")}`, { stdio: "inherit", shell: true })
  if (done.status !== 0) process.exit(done.status ?? 1)
  writeFileSync(stampFile, lock)
}

/** @param {string} file */
function readOrEmpty(file) {
  try {
    return readFileSync(file, "utf8")
  } catch {
    return ""
  }
}

/** @param {string[]} args */
function runToEnd(args) {
  const { status } = spawnSync(pinnedNode, args, { stdio: "inherit" })
  if (status !== 0) process.exit(status ?? 1)
}

/** @param {string[]} args */
function handOver(args) {
  const child = spawn(pinnedNode, args, { stdio: "inherit" })
  for (const signal of /** @type {const} */ (["SIGINT", "SIGTERM", "SIGHUP"])) {
    process.on(signal, () => child.kill(signal))
  }
  child.on("exit", (code, signal) => process.exit(signal ? 1 : (code ?? 1)))
}
