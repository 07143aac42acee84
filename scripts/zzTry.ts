/*
 * Serves a canvas renderer and a page that frames it under two local host names, opens that page
 * in Chromium and hands it to a step module. The step sends content through `show`, which goes
 * from Node into the host page and on by `postMessage` into the frame. `escapeArtist` builds
 * content that tries to reach the network and the pages around it; what gets out shows in the
 * server's and the UDP socket's log.
 */
import { createSocket } from "node:dgram"
import { readFileSync } from "node:fs"
import { createServer } from "node:http"
import { chromium } from "playwright"
import { buildCanvasRenderer } from "./buildCanvasRenderer.ts"
/**
 * Has to equal `originOf("app")`, since `frame-ancestors` admits this origin and the host page
 * could not frame the renderer otherwise.
 */
const DESKTOP_APP_ORIGIN = "http://app.localhost:4477"
const port = 4477,
  udpPort = 4478
const originOf = (host: string): string => `http://${host}.localhost:${port}`
if (process.argv[2] === "build") await buildCanvasRenderer("/tmp/oska/canvas-renderer")
/**
 * `frame-ancestors`, `form-action` and `base-uri` do not fall back to `default-src`, so each needs
 * its own entry.
 */
const policy = [
  "default-src 'none'",
  "script-src 'self' 'unsafe-inline' blob:",
  "style-src 'self' 'unsafe-inline'",
  "img-src data: blob:",
  "font-src data: blob:",
  "media-src data: blob:",
  "worker-src blob:",
  "connect-src 'none'",
  "frame-src 'none'",
  "form-action 'none'",
  "object-src 'none'",
  "base-uri 'none'",

  `frame-ancestors ${DESKTOP_APP_ORIGIN}`
].join("; ")

/**
 * STUN packets of a peer connection go over UDP and never reach the HTTP server.
 */
const udp = createSocket("udp4")
udp.on("message", (m) => console.log("UDP", m.length))
udp.bind(udpPort, "127.0.0.1")
const types: any = { js: "text/javascript", css: "text/css", html: "text/html" }
const server = createServer((req, res) => {
  const at = `http://${req.headers.host}${req.url}`
  if (at === originOf("app") + "/") {
    res.setHeader("content-type", "text/html")
    res.end(hostPage())
  } else if (/^http:..canvas-/.test(at)) {
    const path = req.url === "/" ? "/index.html" : req.url!
    res.setHeader("content-type", types[path.split(".").at(-1)!] ?? "x/y")
    res.setHeader("access-control-allow-origin", "*")
    if (req.url === "/") {
      res.setHeader("content-security-policy", policy)
      if (process.env.ALLOW) res.setHeader("connection-allowlist", process.env.ALLOW)
    }
    try {
      // A missing file throws before `end` has sent anything, so the status can still become 404.
      res.end(readFileSync("/tmp/oska/canvas-renderer" + path))
    } catch {
      res.statusCode = 404
      res.end()
    }
  } else {
    // The browser resolves other hosts to this machine too, so a request to `a.test` ends here.
    // The answer has no CORS header: a page's `fetch` can fail although its request arrived.
    console.log("STRANGER", at)
    res.end()
  }
}).listen(port, "127.0.0.1")
// A WebSocket handshake arrives here and not in the request handler. It is cut off, so the log
// alone tells that it came.
server.on("upgrade", (r, s) => {
  console.log("SOCKET", r.headers.host)
  s.destroy()
})
/**
 * `answer` holds one waiting resolver, so calls of `show` must follow one another.
 * `allow-same-origin` keeps the frame's real origin, without which the `postMessage` target would
 * not match.
 */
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

/**
 * A try that throws or rejects is left out of the output, and one still pending after 2000 ms is
 * listed as late: "fetch,late worker done". `form` throws on purpose, as the log has to show
 * whether it was sent.
 */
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
    await Promise.all(Object.entries(tries).map(async ([name, attempt]) => {
      const late = new Promise((_, fail) => setTimeout(fail, 2000, name))
      try { await Promise.race([attempt(), late]); open.push(name) } catch (e) { if (e === name) open.push("late " + name) }
    }))
    document.querySelector("output").textContent = open + " done"
  }
  run()
</script>`

/**
 * `ARGS` is passed on as one argument and is not split at spaces.
 */
const browser = await chromium.launch({
  executablePath: "" + (await import("../desktop-shell/browser/findBrowser.ts")).findBrowser(),
  args: [...(process.env.ARGS ? [process.env.ARGS] : []), "--host-resolver-rules=MAP * 127.0.0.1"]
})
const page = await browser.newPage()
page.on("console", (m) => console.log("console:", m.text().slice(0, 200)))
page.on("pageerror", (m) => console.log("pageerror:", m))
await page.goto(originOf("app"))
/**
 * The data becomes a literal in the evaluated source, so it must survive JSON. `identifier` is
 * empty unless the step gives one.
 */
const show = (data: any) => page.evaluate(`show(${JSON.stringify({ identifier: "", ...data })})`)
const run = (await import(process.argv[3] ?? "/tmp/oska/canvasStep.ts")).default
await run({ page, show, escapeArtist, browser, originOf })
// The browser goes first, because its open connections would hold up the server's close.
await browser.close()
server.close()
udp.close()
