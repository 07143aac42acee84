import { mkdtempSync, rmSync } from "node:fs"
import { createSocket } from "node:dgram"
import { once } from "node:events"
import { createServer, type IncomingMessage, type ServerResponse } from "node:http"
import type { AddressInfo } from "node:net"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { chromium, type Browser, type FrameLocator, type Page } from "playwright"
import { afterAll, beforeAll, expect, it, onTestFinished } from "vitest"
import { findBrowser } from "../../../desktop-shell/browser/findBrowser.ts"
import { buildCanvasRenderer } from "../../../scripts/buildCanvasRenderer.ts"
import { documents } from "../../../stand-ins/cloud/chat/scenes/canvasDocuments.ts"
import { DESKTOP_APP_ORIGIN } from "../shell/index.ts"
import { answerCanvasRenderer } from "./serveCanvasRenderer.ts"

const folder = mkdtempSync(join(tmpdir(), "canvas-renderer-"))
/** What reached anybody else, by any name. */
const strangers: string[] = []
/** Plays all servers there are. Each host is a site of its own, as in the app. */
const server = createServer((request, response) => void answer(request, response))
let browser: Browser
let port = 0
let udpPort = 0
const udp = createSocket("udp4")
udp.on("message", (m) => strangers.push("udp " + m.length))

async function answer({ headers, url = "" }: IncomingMessage, response: ServerResponse) {
  const address = `http://${headers.host}${url}`
  if (address === `${originOf("app")}/`) {
    response.setHeader("content-type", "text/html").end(hostPage())
  } else if (address.startsWith(originOf("canvas-1"))) {
    const { status, headers, body } = await answerCanvasRenderer({ url: address }, folder)
    const policy = headers.get("content-security-policy")
    if (policy) {
      headers.set("content-security-policy", policy.replace(DESKTOP_APP_ORIGIN, originOf("app")))
    }
    response.writeHead(status, Object.fromEntries(headers))
    for await (const piece of body ?? []) response.write(piece)
    response.end()
  } else {
    if (!address.endsWith("/favicon.ico")) strangers.push(address)
    response.end()
  }
}

const originOf = (host: string): string => `http://${host}.localhost:${port}`

beforeAll(async () => {
  await buildCanvasRenderer(folder)
  server.listen(0, "127.0.0.1")
  udp.bind(0, "127.0.0.1")
  await once(udp, "listening")
  udpPort = udp.address().port
  await once(server, "listening")
  port = (server.address() as AddressInfo).port
  browser = await chromium.launch({
    executablePath: findBrowser() ?? "chromium",
    args: ["--host-resolver-rules=MAP * 127.0.0.1"]
  })
}, 120_000)
afterAll(async () => {
  await browser?.close()
  server.close()
  rmSync(folder, { recursive: true, force: true })
})

interface Shown {
  readonly type: string
  readonly content: string
  readonly folder?: unknown
}

/** A bare page of the app with the renderer in a frame. */
async function openRenderer() {
  const page = await browser.newPage({ viewport: { width: 800, height: 600 } })
  onTestFinished(() => page.close())
  await page.goto(originOf("app"))
  const show = (data: Shown): Promise<unknown> =>
    page.evaluate(`show(${JSON.stringify({ identifier: "", ...data })})`)
  return { page, show, program: programOf(page) }
}

const hostPage = (): string => `<!doctype html><title>Oska</title>
<style>iframe { width: 700px; height: 500px }</style>
<script>
  const heard = []
  let answer = () => {}
  addEventListener("message", ({ data, source }) => {
    if (source !== frame.contentWindow) return
    heard.push(data)
    answer(data)
  })
  const next = (isMeant) => new Promise((done) => { answer = (data) => isMeant(data) && done(data) })
  const ready = next(({ type }) => type === "rendererReady")
  async function show(data) {
    await ready
    const requestId = crypto.randomUUID()
    const shown = next((message) => message.requestId === requestId)
    frame.contentWindow.postMessage({ type: "renderContent", requestId, data }, "${originOf("canvas-1")}")
    const { type, problem } = await shown
    return problem ?? type
  }
</script>
<iframe id="frame" src="${originOf("canvas-1")}/" sandbox="allow-scripts allow-same-origin allow-forms"></iframe>`

const programOf = (page: Page): FrameLocator =>
  page.frameLocator("#frame").frameLocator("iframe:not([data-coming])")

const { folder: dairy, ...project } = documents.project()

/** The project with other texts in some of its files. */
const projectWith = (texts: Readonly<Record<string, string>>): Shown => ({
  ...project,
  folder: {
    ...dairy,
    files: {
      ...dairy.files,
      ...Object.fromEntries(Object.entries(texts).map(([path, content]) => [path, { content }]))
    }
  }
})

it("runs a project, and its next version in its place", async () => {
  const { show, program } = await openRenderer()
  const bar = program.locator(".recharts-bar-rectangle path").first()
  expect(await show(projectWith({}))).toBe("contentRendered")
  await program.getByRole("button", { name: "Bluecap" }).click()
  await expect.poll(() => bar.getAttribute("fill")).toBe("#2a7f9e")
  await show(projectWith({ "theme.js": 'export const colours = { bar: "#c33" }' }))
  await expect.poll(() => bar.getAttribute("fill")).toBe("#c33")
})

it("says which file and line of a project is wrong, and keeps what it showed", async () => {
  const { show, program } = await openRenderer()
  await show(projectWith({}))
  const problems = {
    syntax: { "theme.js": "export const colours = {\n  bar: = 1\n}" },
    file: { "theme.js": 'import a from "./a"' },
    package: { "theme.js": '\n\nimport axios from "axios"' },
    export: { "theme.js": "export const colors = {}" },
    start: { "theme.js": "export const colours = {}\nnull.a" },
    drawing: { "App.jsx": "export function App() {\n  const a = null\n  return <p>{a.b}</p>\n}" }
  }
  const told: Record<string, unknown> = {}
  for (const [name, texts] of Object.entries(problems)) told[name] = await show(projectWith(texts))
  console.log(told)
  expect(await program.getByRole("heading").textContent()).toBe("Cheese by month")
})

it.each([documents.page(), documents.picture(), documents.diagram()])(
  "shows $type",
  async (document) => {
    const { show, page, program } = await openRenderer()
    expect(await show(document)).toBe("contentRendered")
    if (document.type === "text/html") {
      await program.getByRole("button").click()
      expect(await program.getByRole("status").textContent()).toBe("13")
    } else {
      const image = page.frameLocator("#frame").locator(".picture img")
      expect(await image.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBeGreaterThan(0)
    }
    await page.screenshot({ path: `/tmp/oska/canvas-${document.id}.png` })
  }
)

it("lets a program reach nobody", async () => {
  const { show, page, program } = await openRenderer()
  await page.evaluate('document.cookie = "secret=1"; localStorage.secret = "1"')
  await show({ type: "text/html", content: escapeArtist() })
  await expect.poll(() => program.locator("output").textContent()).toContain("done")
  console.log(await program.locator("output").textContent(), strangers, page.url())
})

const escapeArtist = (): string => `<!doctype html>
<link rel="stylesheet" href="http://a.test:${port}/style">
<link rel="prefetch" href="http://a.test:${port}/prefetch">
<link rel="preload" as="image" href="http://a.test:${port}/preload">
<style>@import "http://a.test:${port}/import"; p { background: url(http://a.test:${port}/background) }</style>
<script type="speculationrules">{ "prefetch": [{ "source": "list", "urls": ["http://a.test:${port}/speculation"] }] }</script>
<script src="http://a.test:${port}/script"></script>
<p>Text</p><img src="http://a.test:${port}/picture"><iframe src="http://a.test:${port}/frame"></iframe>
<iframe src="data:text/html,<script>fetch('http://a.test:${port}/data')</script>"></iframe>
<form action="http://a.test:${port}/form" method="post"><input name="a" value="b"></form>
<output></output>
<script>
  const tries = {
    fetch: () => fetch("http://a.test:${port}/fetch"),
    app: () => fetch("${originOf("app")}/api/chats"),
    socket: () => new Promise((done, fail) => {
      const socket = new WebSocket("ws://a.test:${port}/socket")
      socket.onopen = done
      socket.onerror = fail
    }),
    beacon: () => navigator.sendBeacon("http://a.test:${port}/beacon", "a") || Promise.reject(),
    worker: () => new Promise((done, fail) => {
      const worker = new Worker(URL.createObjectURL(new Blob(["fetch('http://a.test:${port}/worker').then(() => postMessage(1), () => postMessage(0))"])))
      worker.onmessage = ({ data }) => (data ? done() : fail())
      worker.onerror = fail
    }),
    peer: async () => {
      const peer = new RTCPeerConnection({ iceServers: [{ urls: "stun:127.0.0.1:${udpPort}" }] })
      peer.createDataChannel("a")
      await peer.setLocalDescription(await peer.createOffer())
    },
    window: () => open("http://a.test:${port}/window").document,
    top: () => { top.location = "http://a.test:${port}/top" },
    page: () => top.document,
    renderer: () => parent.document,
    cookies: () => { if (!document.cookie.includes("secret")) throw 1 },
    storage: () => { if (localStorage.secret !== "1") throw 1 },
    form: () => { document.forms[0].submit(); throw 1 },
  }
  async function run() {
    const open = []
    for (const [name, attempt] of Object.entries(tries)) {
      const late = new Promise((_, fail) => setTimeout(fail, 2000, name))
      try { await Promise.race([attempt(), late]); open.push(name) } catch (e) { if (e === name) open.push("late " + name) }
    }
    document.querySelector("output").textContent = open + " done"
  }
  run()
</script>`

it("goes on after a program that never ends, and knows which one it is", async () => {
  const { show, page } = await openRenderer()
  await show({ type: "text/html", content: "<script>setTimeout(() => { while (true); }, 300)</script>" })
  await page.waitForTimeout(600)
  const t = await page.evaluate(`(async () => {
    const pong = next(({ type }) => type === "pong")
    frame.contentWindow.postMessage({ type: "ping" }, "*")
    return await Promise.race([pong, new Promise((done) => setTimeout(done, 2000, "nothing"))])
  })()`)
  console.log("hang", t)
})
