import { spawn, type ChildProcess } from "node:child_process"
import { once } from "node:events"
import { watch } from "node:fs"
import { createServer } from "vite"
import { bringBrowser } from "./bringBrowser.ts"
import { buildMainProcess, buildSmallPages } from "./buildApp.ts"
import { buildCanvasRenderer } from "./buildCanvasRenderer.ts"

/** Pages change while they are shown; a change in one of these folders starts the app again. */
const watchedFolders = ["bridge", "desktop-shell", "engines", "main", "shared", "stand-ins"]
const buildFolder = "dist/dev"
/** An editor writes several files at once. */
const settleMs = 100

await bringBrowser()
const pagesURL = await servePages()
await Promise.all([
  buildMainProcess(buildFolder),
  buildSmallPages(buildFolder),
  buildCanvasRenderer(`${buildFolder}/canvas-renderer`)
])
let app: ChildProcess | null = startApp()

for (const signal of ["SIGINT", "SIGTERM", "SIGHUP"] as const) {
  process.on(signal, () => (app ? app.kill(signal) : process.exit()))
}
let settling: NodeJS.Timeout | undefined
let restarted = Promise.resolve()
for (const folder of watchedFolders) {
  watch(folder, { recursive: true }, () => {
    clearTimeout(settling)
    settling = setTimeout(() => {
      restarted = restarted.then(restart)
    }, settleMs)
  })
}

/** The pages' own address stays the app's; only the news of changes comes from here directly. */
async function servePages(): Promise<string> {
  const host = "127.0.0.1"
  // Another port makes a second instance, with user data of its own.
  const port = Number(process.env["OSKA_DEV_PAGE_PORT"] || 5199)
  const server = await createServer({
    server: { host, port, strictPort: true, hmr: { protocol: "ws", host, clientPort: port } }
  })
  await server.listen()
  return `http://${host}:${port}`
}

function startApp(): ChildProcess {
  const child = spawn(
    process.execPath,
    [
      "--import",
      new URL("startStandIns.mjs", import.meta.url).href,
      `${buildFolder}/main/start.js`,
      ...process.argv.slice(2)
    ],
    {
      stdio: "inherit",
      env: { ...process.env, OSKA_DEV_SERVER_URL: pagesURL }
    }
  )
  // When the user quits the app, the work is done.
  child.on("exit", (code) => {
    if (child === app) process.exit(code ?? 1)
  })
  return child
}

/** Sources that do not build leave the running app alone. */
async function restart(): Promise<void> {
  try {
    await buildMainProcess(buildFolder)
  } catch (error) {
    console.error(error instanceof Error ? error.message : error)
    return
  }
  console.log("Restarting Oska …")
  const old = app
  app = null
  old?.kill()
  if (old) await once(old, "exit")
  app = startApp()
}
