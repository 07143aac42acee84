/*
 * Runs a session against a real browser and a local HTTP server, covering cookies, caching,
 * permissions, downloads and browsers that fail to start. The tests share one shell, session and
 * page, so cookies, served hosts and permissions carry over from one test to the next. Tests of
 * session.fetch put their own handler into a variable that the server calls, while tests of pages
 * register hosts with session.serve. Failing starts happen in a second shell, which leaves the
 * shared browser running until the last test kills it.
 */
import { once } from "node:events"
import { mkdtempSync, readFileSync, rmSync } from "node:fs"
import { createServer, type IncomingMessage, type ServerResponse } from "node:http"
import type { AddressInfo } from "node:net"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { afterAll, beforeAll, expect, it, vi } from "vitest"
import { appOrigin, startTestShell } from "../fixtures/startTestShell.ts"
import type { Download } from "../interface/Session.ts"

const shell = startTestShell()
const { session } = shell
const { page } = shell.openWindow()
/**
 * Looks up the handler at each request rather than once, so a test can replace it while the server
 * keeps running.
 */
const service = createServer((request, response) => answer(request, response))
let answer: (request: IncomingMessage, response: ServerResponse) => void
let serviceURL: string

beforeAll(async () => {
  // Port 0 lets the system pick a free port, which can be read only once the server is listening.
  await once(service.listen(0, "127.0.0.1"), "listening")
  serviceURL = `http://127.0.0.1:${(service.address() as AddressInfo).port}/`
  await page.load(appOrigin)
})
afterAll(async () => {
  service.close()
  await shell.close()
})

it("shares its cookies between pages and the main process's requests", async () => {
  const seen: (string | undefined)[] = []
  answer = (request, response) => {
    seen.push(request.headers.cookie)
    // The first answer redirects and sets two cookies, so the request for /next shows whether they
    // were stored before the redirect was followed.
    const isFirst = request.url === "/first"
    response.writeHead(
      isFirst ? 302 : 200,
      isFirst
        ? { location: "/next", "set-cookie": ["a=1; Path=/", "b=2; HttpOnly; Max-Age=60"] }
        : {}
    )
    // Echoes the user agent, which session.fetch takes from the browser when the caller gives
    // none.
    response.end(request.headers["user-agent"])
  }
  await session.cookies.set({ name: "own", value: "x", url: serviceURL })
  const response = await session.fetch(`${serviceURL}first`)
  expect(await response.text()).toMatch(/^Mozilla.* Chrome\/\d+/)
  expect(seen).toEqual(["own=x", "own=x; a=1; b=2"])
  const names = async () => (await session.cookies.get(serviceURL)).map(({ name }) => name)
  expect(await names()).toEqual(["own", "a", "b"])
  await session.cookies.remove(serviceURL, "a")
  expect(await names()).toEqual(["own", "b"])
  session.reconnect()
  // The jar still holds own and b here, so a missing header comes from the omitted credentials and
  // not from an empty jar.
  await session.fetch(serviceURL, { credentials: "omit" })
  expect(seen.at(-1)).toBe(undefined)
  await expect(session.fetch("http://127.0.0.1:19999")).rejects.toThrow(
    "net::ERR_CONNECTION_REFUSED"
  )
})

it("keeps an answer from setting the cookies of another site", async () => {
  answer = (_request, response) => {
    response.setHeader("set-cookie", "planted=1; Domain=app.shell-test.localhost; Path=/")
    response.end()
  }
  await session.fetch(serviceURL)
  const names = (await session.cookies.get(appOrigin)).map(({ name }) => name)
  expect(names).not.toContain("planted")
})

it("sends what it was given once, however often it is sent on", async () => {
  const seen: string[] = []
  answer = (request, response) => {
    seen.push(`${request.method} ${request.url}`)
    // Both redirects turn into a GET without the body: POST /form gets 303, GET /done gets 302,
    // and /home has no entry, which ends the chain.
    const next = { "/form": [303, "/done"], "/done": [302, "/home"] }[request.url ?? ""]
    if (next) response.writeHead(next[0] as number, { location: next[1] as string })
    response.end()
  }
  await session.fetch(`${serviceURL}form`, { method: "POST", body: "order" })
  expect(seen).toEqual(["POST /form", "GET /done", "GET /home"])
})

it("asks again for what was cached, also for pictures that the page has shown", async () => {
  let asked = 0
  // Ten minutes of freshness let the second picture come from the cache, so the count stays at 1
  // until the cache is cleared.
  const headers = { "cache-control": "max-age=600", "content-type": "image/svg+xml" }
  const filesOrigin = appOrigin.replace("app.", "files.")
  session.serve(filesOrigin, () => {
    asked++
    return new Response('<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"/>', {
      headers
    })
  })
  const address = JSON.stringify(`${filesOrigin}/plan.svg`)
  const show = () =>
    page.evaluate(`(async () => {
      const image = new Image()
      image.src = ${address}
      await image.decode()
      document.body.append(image)
    })()`)
  await show()
  await show()
  expect(asked).toBe(1)
  await session.clearCache()
  await show()
  expect(asked).toBe(2)
})

it("clears what pages stored, and goes on", async () => {
  // The chained assignment stores the same text as a cookie and in localStorage, so one line fills
  // both.
  await page.evaluate("localStorage.a = document.cookie = 'a=1'")
  await session.clearData()
  // This load also needs the admission cookies, which clearData gives back to the browser after
  // clearing. The page's script does not see them, hence the empty string below.
  await page.load(`${appOrigin}/again`)
  expect(await page.evaluate("[localStorage.length, document.cookie]")).toEqual([0, ""])
})

it("lets a new window in after the browser has forgotten its cookies, as it does without windows", async () => {
  const { process } = await session.browser()
  // Goes straight to the protocol, past session.cookies, so the cookies that admit pages to the
  // server are lost as well.
  await process.protocol.send("Storage.clearCookies")
  const window = shell.openWindow()
  await window.page.load(appOrigin)
  window.destroy()
})

it("tells which request of a page failed, and why", async () => {
  // Listens before the page fetches, as the event could otherwise pass unheard. The catch inside
  // the page keeps the evaluation itself from failing.
  const failure = new Promise((resolve) => session.once("request-failed", resolve))
  await page.evaluate("fetch('https://127.0.0.1:19999/a.js').catch(() => {})")
  expect(await failure).toEqual({
    pageId: page.id,
    url: "https://127.0.0.1:19999/a.js",
    error: "net::ERR_CONNECTION_REFUSED"
  })
})

it("grants what was permitted and nothing else", async () => {
  await session.permit(appOrigin, ["microphone"])
  const states = `Promise.all(["microphone", "geolocation", "notifications"].map(async (name) =>
    (await navigator.permissions.query({ name })).state))`
  // The other two are denied rather than left to a prompt, because a browser starts with an empty
  // grant for all origins.
  expect(await page.evaluate(states)).toEqual(["granted", "denied", "denied"])
})

it("saves a download where the app wants it, and refuses it when nobody does", async () => {
  session.serve("https://files.shell-test.localhost", () => {
    return new Response("content", {
      headers: { "content-disposition": "attachment; filename=a.txt" }
    })
  })
  const folder = mkdtempSync(join(tmpdir(), "downloads-"))
  const saved = new Promise<string>((resolve) => {
    session.once("will-download", (download) => {
      expect(download.pageId).toBe(page.id)
      // Resolving with the promise of saveTo makes the outer one wait for the finished file, so
      // its content can be read right after.
      resolve(download.saveTo(join(folder, download.suggestedName)))
    })
  })
  // The void keeps the evaluation from returning a value; the link need not be in the document to
  // be clicked.
  const click = `void Object.assign(document.createElement("a"), { href: "https://files.shell-test.localhost/" }).click()`
  await page.evaluate(click)
  expect(readFileSync(await saved, "utf8")).toBe("content")
  rmSync(folder, { recursive: true })
})

it.each([
  { when: "there is no browser", env: { SHELL_BROWSER: "/nowhere" }, reason: "no-browser" },
  {
    when: "the browser ends at once",
    env: { SHELL_BROWSER: "/bin/false" },
    reason: "browser-failed"
  },
  { when: "there is no display", env: { DISPLAY: "", WAYLAND_DISPLAY: "" }, reason: "no-display" },
  { when: "the display does not answer", env: { DISPLAY: ":987" }, reason: "no-display" }
])("says why when $when", async ({ env, reason }) => {
  for (const [name, value] of Object.entries(env)) vi.stubEnv(name, value)
  const other = startTestShell()
  // Cases that leave DISPLAY alone run headless and so skip the display check. The others need
  // windows: an empty DISPLAY fails that check, while ":987" passes it and fails only once the
  // browser tries to connect.
  Object.assign(other.session.settings, { isHeadless: env.DISPLAY === undefined })
  await expect(other.session.start()).rejects.toMatchObject({ name: "ShellError", reason })
  vi.unstubAllEnvs()
  await other.close()
})

it("leaves a profile alone that another browser uses", async () => {
  const other = startTestShell()
  const { folder } = session.settings
  // The shared browser already runs on this folder, so the second one finds it taken.
  Object.assign(other.session.settings, { folder })
  await expect(other.session.start()).rejects.toMatchObject({ reason: "profile-in-use" })
  await other.close()
})

it("tells of a download that ended with its browser", async () => {
  session.serve("https://files.shell-test.localhost", () => {
    const headers = { "content-disposition": "attachment; filename=../a.txt" }
    // Adds a byte whenever the reader wants more and never closes, so the download is certain to
    // be unfinished when the browser dies.
    const endless = new ReadableStream({
      pull: (controller) => controller.enqueue(Buffer.from("x"))
    })
    return new Response(endless, { headers })
  })
  const begun = new Promise<Download>((resolve) => session.once("will-download", resolve))
  const place = `void (location = "https://files.shell-test.localhost/")`
  await page.evaluate(place)
  const download = await begun
  expect(download.suggestedName).not.toContain("/")
  // Asked for before the kill, so that the promise is pending when the browser goes.
  const saved = download.saveTo("/never")
  process.kill((await session.browser()).process.pid ?? 0, "SIGKILL")
  await expect(saved).rejects.toThrow("was cut off")
})
