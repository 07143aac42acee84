/*
 * Measures how fast the app starts, how much script its first page needs and how much memory it
 * holds. Loading the module already installs the app, signs in once and saves the service's
 * answers, as the benches need a used profile and a comparison that draws the same page. Several
 * figures are differences: a plain case is measured too and taken away, or serves as the limit, so
 * that the speed of the machine weighs less.
 */
import { spawn, spawnSync } from "node:child_process"
import { once } from "node:events"
import { mkdtempSync, readFileSync, writeFileSync } from "node:fs"
import { readFile } from "node:fs/promises"
import { createServer, type IncomingMessage, type ServerResponse } from "node:http"
import type { AddressInfo } from "node:net"
import { tmpdir } from "node:os"
import { extname, join } from "node:path"
import { setTimeout } from "node:timers/promises"
import { gzipSync } from "node:zlib"
import { findBrowser } from "../desktop-shell/browser/findBrowser.ts"
import { timed, type Bench } from "../scripts/measure.ts"
import { connectToBrowser, freePort } from "./driver/connectToBrowser.ts"
import { firstPaint } from "./driver/firstPaint.ts"
import { KeyRing } from "./driver/KeyRing.ts"
import { OskaApp } from "./driver/OskaApp.ts"
import { answeringScript, saveAnswers } from "./driver/savedAnswers.ts"

const app = await OskaApp.install()
// Somebody has signed in long ago: that is the start that people know.
if (KeyRing.isAvailable) Object.assign(app.environment, (await KeyRing.start()).environment)
await app.startSignedIn("--headless")
const answers = await saveAnswers(await app.window.page())
await app.end()
const answering = `<script>${answeringScript(answers)}</script>`
const browserProfile = mkdtempSync(join(tmpdir(), "browser-"))
const emptyPackage = mkdtempSync(join(tmpdir(), "empty-"))
// A start script that does nothing, to find out what npm itself costs.
writeFileSync(join(emptyPackage, "package.json"), '{ "scripts": { "start": "" } }')
const noteBeginning = new URL("driver/noteBeginning.mjs", import.meta.url).href
const beginning = join(emptyPackage, "beginning")

const contentTypes: Readonly<Record<string, string>> = {
  ".html": "text/html",
  ".js": "text/javascript",
  ".css": "text/css",
  ".svg": "image/svg+xml",
  ".woff2": "font/woff2"
}

const benches: readonly Bench[] = [
  {
    name: "start to first paint, against the browser alone",
    measure: startApp,
    limit: { times: 1.5, of: startBrowserAlone }
  },
  {
    name: "start to first paint in Ukrainian, beyond English",
    // Only the extra cost of the language counts: 830 ms against 800 gives 30, which is within the
    // limit.
    measure: async () => (await startIn("uk_UA")) - (await startIn("en_GB")),
    limit: 50
  },
  {
    name: "scripts that the first page waits for, compressed",
    measure: sizeOfFirstScripts,
    unit: "KB",
    limit: 300,
    runs: 1
  },
  {
    name: "a second npm start until the main process begins, beyond an empty npm script",
    measure: startAgain,
    limit: 300
  },
  {
    name: "memory of the main process, 30 s after its first paint",
    measure: memoryOfMainProcess,
    unit: "MB",
    limit: 150,
    runs: 1
  }
]
export default benches

/**
 * Takes the time from before the launch to the first paint. Ending the app comes after the paint
 * and is not counted, but the next run needs it for a cold start.
 */
async function startApp(): Promise<number> {
  const begin = Date.now()
  await app.start("--headless")
  const painted = await firstPaint(await app.window.page())
  await app.end()
  return painted - begin
}

/**
 * Sets the language for one start and then puts the usual one back, so that later benches don't
 * run in it.
 */
async function startIn(locale: string): Promise<number> {
  const { LC_MESSAGES: usual } = app.environment
  app.environment["LC_MESSAGES"] = `${locale}.UTF-8`
  const duration = await startApp()
  app.environment["LC_MESSAGES"] = usual
  return duration
}

/**
 * The same files in the same browser, from a server that does nothing else. The page itself has what
 * the main process would tell it, and draws the same.
 */
async function startBrowserAlone(): Promise<number> {
  // Port 0 lets the system choose a free one, which is known only after the server listens.
  const server = createServer(serveFile).listen(0, "127.0.0.1")
  await once(server, "listening")
  const { port } = server.address() as AddressInfo
  const debuggingPort = await freePort()
  // The clock starts here, after the server and the debugging port are ready, so that preparing
  // them doesn't count.
  const begin = Date.now()
  const process = spawn(findBrowser() ?? "chromium", [
    "--headless=new",
    "--no-first-run",
    "--no-sandbox",
    `--user-data-dir=${browserProfile}`,
    `--remote-debugging-port=${debuggingPort}`,
    `http://127.0.0.1:${port}/`
  ])
  const browser = await connectToBrowser(debuggingPort)
  const painted = await firstPaint(browser.contexts()[0]!.pages()[0]!)
  process.kill()
  // All runs share one profile folder, so the browser must have left it before the next begins.
  await once(process, "exit")
  // Connections that the browser kept open would otherwise hold up the closing of the server.
  server.closeAllConnections()
  server.close()
  return painted - begin
}

async function serveFile({ url = "/" }: IncomingMessage, response: ServerResponse): Promise<void> {
  // Takes the procedure's name up to the first other character: "/api/trpc/user.me?input=1" gives
  // "user.me". A name without a saved answer gets an empty body.
  const procedure = /^\/api\/trpc\/([\w.]+)/.exec(url)?.[1]
  if (procedure) {
    response.end(answers.service[procedure])
    return
  }
  const path = url === "/" ? "/index.html" : url
  response.setHeader("content-type", contentTypes[extname(path)] ?? "application/octet-stream")
  const file = await readFile(join("dist/pages", path))
  const isPage = path === "/index.html"
  // Put at the very front of the head, so the saved answers are there before the page's own
  // scripts run.
  response.end(isPage ? file.toString().replace("<head>", `<head>${answering}`) : file)
}

/**
 * Counts the scripts that index.html names itself, not those loaded later by other scripts. They
 * are joined and compressed as one, and a KB is 1000 bytes: 250,000 bytes give 250.
 */
function sizeOfFirstScripts(): number {
  const page = readFileSync("dist/pages/index.html", "utf8")
  const scripts = Array.from(page.matchAll(/"(\/assets\/[^"]+\.js)"/g), ([, path = ""]) =>
    readFileSync(join("dist/pages", path), "utf8")
  )
  return gzipSync(scripts.join("")).length / 1000
}

/**
 * Starts the app a second time while the first still runs. The moment is read from a file that the
 * preloaded module leaves behind, and the time of an empty npm script is taken away, so npm's own
 * share drops out.
 */
async function startAgain(): Promise<number> {
  await app.start("--headless")
  const begin = Date.now()
  spawnSync("npm", ["start", "--", "--headless"], {
    env: {
      ...app.environment,
      NODE_OPTIONS: `--import ${noteBeginning}`,
      BEGINNING_FILE: beginning
    }
  })
  const untilMainProcess = Number(readFileSync(beginning, "utf8")) - begin
  const empty = await timed(() => spawnSync("npm", ["start"], { cwd: emptyPackage }))
  await app.end()
  return untilMainProcess - empty
}

async function memoryOfMainProcess(): Promise<number> {
  await app.start("--headless")
  // Gives the main process time to settle, so that the figure shows what it keeps and not the peak
  // of its start.
  await setTimeout(30_000)
  const memory = app.mainProcessMemory()
  await app.end()
  return memory
}
