/*
 * Drives one page of a test shell in a running browser and checks what it tells the app and what
 * it lets documents do. The tests share that page and depend on a fresh start document before each
 * one, which leaves listeners and served schemes of earlier tests in place. They usually begin to
 * listen, act through the page or its protocol session, then wait with soon, since events may come
 * later than the calls that cause them.
 */
import { createServer } from "node:http"
import type { AddressInfo } from "node:net"
import { afterAll, beforeEach, expect, it } from "vitest"
import { inputOf } from "../fixtures/inputOf.ts"
import { soon } from "../fixtures/soon.ts"
import { appOrigin, asPage, startTestShell } from "../fixtures/startTestShell.ts"
import type { NavigationRequest, PageEvents, ProcessEnding } from "../interface/Page.ts"

const shell = startTestShell()
const { page } = shell.openWindow()
// The title repeats the path, so a test can read document.title to learn which document is shown.
// The input keeps "b" from being typed, which the key test needs.
shell.session.serve(appOrigin, (request) => {
  const { pathname } = new URL(request.url)
  return asPage(`<title>${pathname}</title>
    <a href="/there">there</a> <a href="mailto:a@b.test">write</a>
    <input onkeydown="if (event.key === 'b') event.preventDefault()">`)
})

beforeEach(() => page.load(`${appOrigin}/start`))
afterAll(shell.close)

/** What the page tells from now on. */
function listen<Name extends keyof PageEvents>(event: Name): PageEvents[Name][] {
  const heard: PageEvents[Name][] = []
  // The array goes on filling after it is returned, so it can be polled. The listener is not taken
  // off and outlives its test.
  page.on(event, (...args) => void heard.push(args))
  return heard
}

/**
 * Has a name because off needs the same function that on was given.
 */
const refuse = (request: NavigationRequest): void => request.preventDefault()

it("tells a load that failed from one that was replaced", async () => {
  // Counts on nobody listening at this port.
  const refused = page.load("http://127.0.0.1:19999/")
  await expect(refused).rejects.toMatchObject({
    message: "net::ERR_CONNECTION_REFUSED",
    code: -102
  })
  // The second load starts while the first is under way, and beginning a load aborts the one
  // before: the first rejects with net::ERR_ABORTED, code -3, under its own address.
  const loads = [page.load(`${appOrigin}/one`), page.load(`${appOrigin}/two`)]
  await expect(loads[0]).rejects.toMatchObject({ code: -3, url: `${appOrigin}/one` })
  await loads[1]
  expect(page.getURL()).toBe(`${appOrigin}/two`)
  expect(await page.evaluate("document.title")).toBe("/two")
})

it("tells what a page writes to its console", async () => {
  const said = listen("console-message")
  await page.evaluate(`console.warn("No sound", { reason: "gone", attempt: 2 }, null, [1])
console.error(new Error("Broken"))`)
  // An error's text goes on with its stack, so the comparison takes the first line.
  await soon(() => said.map(([{ level, message }]) => [level, message.split("\n")[0]])).toEqual([
    ["warning", "No sound { reason: gone, attempt: 2 } null { 0: 1 }"],
    ["error", "Error: Broken"]
  ])
  // The error is written on the second line of the script, so lines count from one.
  expect(said[1]).toMatchObject([{ lineNumber: 2 }])
})

it("follows a page that moves on by itself, unless the app objects", async () => {
  const [moved, asked] = [listen("did-navigate"), listen("will-navigate")]
  // Taken before the move, because a ShellFrame stands for one document and the page has another
  // afterwards.
  const start = page.mainFrame
  page.once("will-navigate", refuse)
  await page.evaluate("void (location = '/refused')")
  // The refusal holds for one request. Without this wait the second navigation could overtake the
  // first and be the one refused.
  await soon(() => asked.length).toBe(1)
  await page.evaluate("void (location = '/allowed')")
  await soon(() => moved).toEqual([[`${appOrigin}/allowed`]])
  expect(asked.map(([{ url, isMainFrame, initiator }]) => [url, isMainFrame, initiator])).toEqual([
    [`${appOrigin}/refused`, true, start],
    [`${appOrigin}/allowed`, true, start]
  ])
  const inPage = listen("did-navigate-in-page")
  await page.evaluate("history.pushState(null, '', '/route')")
  await soon(() => inPage).toEqual([[`${appOrigin}/route`]])
})

/**
 * Read at each request, so a test sets it before it adds the frame.
 */
let strangePage = ""
const website = createServer((_, response) => {
  response.setHeader("content-type", "text/html").end(strangePage)
}).listen(0, "127.0.0.1")
afterAll(() => website.close())

/** Pages of others: one that the app serves at a site of its own, and one of a website. */
const strangers = {
  guest() {
    shell.addresses.addScheme("stranger", ["a"])
    shell.session.serve("stranger://a", () => asPage(strangePage))
    return shell.addresses.toPage("stranger://a/")
  },
  // The address is null until the server listens, so the port is read when a test calls this.
  website: () => `http://127.0.0.1:${(website.address() as AddressInfo).port}/`
}

/** Runs a script in a page of others, and in many frames within it. Gives what all of them tell. */
async function askStranger(who: keyof typeof strangers, script: string): Promise<unknown> {
  const run = `<script>top.postMessage(${script}, "*")</script>`
  // The script stands within single quotes in srcdoc, so it must not contain one itself. The page
  // and its 40 sandboxed frames send 41 messages.
  strangePage = run + `<iframe sandbox="allow-scripts" srcdoc='${run}'></iframe>`.repeat(40)
  // The new length that push returns resolves the promise at the 41st message, and the Set folds
  // equal answers into one: a single entry means that all frames agree. If one stays silent, the
  // test runs out of time.
  return page.evaluate(`new Promise((resolve) => {
    const told = []
    onmessage = ({ data }) => told.push(data) === 41 && resolve([...new Set(told)])
    const src = "${strangers[who]()}"
    document.body.append(Object.assign(document.createElement("iframe"), { src }))
  })`)
}

it.each(["guest", "website"] as const)("has a %s in a frame call no other browser", async (who) => {
  // Shows that the browser has the function, so that its absence in the frames means something.
  expect(await page.evaluate("typeof RTCPeerConnection")).toBe("function")
  expect(await askStranger(who, "typeof RTCPeerConnection")).toEqual(["undefined"])
})

it.each(["guest", "website"] as const)("hears of no window that a %s wants", async (who) => {
  const requested = listen("window-requested")
  expect(await askStranger(who, "open(`https://elsewhere.test/`)")).toEqual([null])
  // Silence cannot be waited for, so the page asks for a window itself: the list must hold this
  // request alone.
  await page.evaluate("void open('/own')")
  await soon(() => requested.map(([{ url }]) => url)).toEqual([`${appOrigin}/own`])
})

it("tells a page of presses in a stranger's frame, also in one written anew, and of none that are made up", async () => {
  // Opening the document anew removes the listeners of the old one, yet real presses must still be
  // heard. The made-up events, the plain messages and the scripted click all come before "ready".
  strangePage = `<script>
    document.open()
    document.write("<body style='height: 100vh'>Written anew")
    document.close()
    for (const type of ["pointerdown", "focus", "click"]) {
      dispatchEvent(new Event(type))
      top.postMessage(["", type], "*")
    }
    document.body.click()
    top.postMessage("ready", "*")
  </script>`
  await page.evaluate(`new Promise((resolve) => {
    onmessage = ({ data }) => data === "ready" && resolve()
    globalThis.heard = []
    const frame = document.createElement("iframe")
    frame.style = "position: fixed; inset: 0; width: 100%; height: 100%"
    for (const type of ["guestpress", "guestclick"]) {
      frame.addEventListener(type, () => heard.push(type))
    }
    frame.src = "${strangers.website()}"
    document.body.append(frame)
  })`)
  // Messages from one window to another keep their order, so the made-up ones came before "ready"
  // and would have left their trace here.
  expect(await page.evaluate("heard")).toEqual([])
  // Each try presses again, so more pairs can follow; the first two entries are enough.
  await soon(async () => {
    await inputOf(() => page.target?.session).press(200, 200)
    return page.evaluate("heard.slice(0, 2)")
  }).toEqual(["guestpress", "guestclick"])
})

it("asks about a page that a frame of another site wants to replace", async () => {
  shell.addresses.addScheme("guest", ["a"])
  const place = JSON.stringify(shell.addresses.toPage("guest://a/"))
  shell.session.serve("guest://a", () =>
    asPage("<script>onclick = () => { top.location = 'https://elsewhere.test/' }</script>")
  )
  // The frame fills the view, so that a press at 200, 200 lands in it. It takes a real press,
  // since the browser may hold back a frame of another site that moves the whole page without one.
  await page.evaluate(`new Promise((resolve) => {
    const frame = document.createElement("iframe")
    Object.assign(frame, { src: ${place}, onload: resolve })
    frame.style = "position: fixed; inset: 0; width: 100%; height: 100%"
    document.body.append(frame)
  })`)
  const asked = listen("will-navigate")
  page.on("will-navigate", refuse)
  // The browser finds a new frame under the pointer only once it is drawn.
  await soon(async () => {
    await inputOf(() => page.target?.session).press(200, 200)
    return asked.length
  }).toBeGreaterThan(0)
  // Left on, it would refuse navigations in later tests.
  page.off("will-navigate", refuse)
  // The main frame is to move, but PageConnection takes as source the top frame of the session
  // that reported the request, here the guest's.
  expect(asked[0]?.[0]).toMatchObject({
    url: "https://elsewhere.test/",
    isMainFrame: true,
    initiator: { url: "guest://a/" }
  })
})

it("hands links that leave the page to the app and opens no window", async () => {
  const requested = listen("window-requested")
  // A width among the features makes it a popup for PageConnection, hence "new-window" below.
  await page.evaluate("void open('/popup', '', 'width=300')")
  await page.evaluate("document.querySelector('[href^=mailto]').click()")
  await soon(() => requested.length).toBe(2)
  expect(requested.flat()).toMatchObject([
    { url: `${appOrigin}/popup`, referrer: `${appOrigin}/start`, disposition: "new-window" },
    { url: "mailto:a@b.test", disposition: "foreground-tab" }
  ])
  const { process } = await shell.session.browser()
  // PageTargets closes the page that the popup brought, which takes a moment. What remains is the
  // page under test.
  await soon(async () => {
    const { targetInfos } = await process.protocol.send("Target.getTargets")
    return targetInfos.filter(({ type }) => type === "page").length
  }).toBe(1)
})

it("tells keys before the page has them, and again when it left them alone", async () => {
  const [before, unhandled] = [listen("before-input-event"), listen("unhandled-input-event")]
  await page.evaluate("document.querySelector('input').focus()")
  for (const key of ["a", "b"]) {
    // The text makes the key type a character; without it the input would stay empty.
    await page.target?.session.send("Input.dispatchKeyEvent", { type: "keyDown", key, text: key })
  }
  await soon(() => before.map(([{ key }]) => key)).toEqual(["a", "b"])
  // The input's handler prevents "b", so that key counts as handled by the page.
  await soon(() => unhandled.map(([{ key }]) => key)).toEqual(["a"])
  expect(await page.evaluate("document.querySelector('input').value")).toBe("a")
})

it("keeps a style sheet until it is removed", async () => {
  const color = "getComputedStyle(document.body).color"
  const key = await page.insertStyleSheet("body { color: rgb(1, 2, 3) }")
  expect(await page.evaluate(color)).toBe("rgb(1, 2, 3)")
  await page.removeStyleSheet(key)
  // Black is what the browser uses when no sheet sets a color.
  expect(await page.evaluate(color)).toBe("rgb(0, 0, 0)")
})

it("comes back after its process ended, also when it hung", async () => {
  const gone = listen("render-process-gone")
  // Not awaited, as the loop never ends by itself. The empty catch keeps its failure from
  // surfacing as an unhandled rejection once the process is killed.
  void page.evaluate("for (;;) {}").catch(() => {})
  // The loop holds the page's thread, so even "1" gets no answer: the page hangs by now.
  await expect(page.evaluate("1", { timeoutMs: 100 })).rejects.toThrow("No answer within 100 ms")
  await page.kill()
  // Checked without soon: the event has to be out by the time kill resolves.
  expect(gone).toEqual([[{ reason: "killed", exitCode: expect.any(Number) }]])
  await page.reload()
  expect(await page.evaluate("document.title")).toBe("/start")
})

it("comes back with its window after the browser was killed", async () => {
  // Set up before the kill, so the event cannot be missed.
  const ending = new Promise<ProcessEnding>((resolve) => page.once("render-process-gone", resolve))
  const browser = await shell.session.browser()
  // This ends the whole browser with its sessions, so the reload below needs another one.
  process.kill(browser.process.pid ?? 0, "SIGKILL")
  expect(await ending).toMatchObject({ reason: "killed" })
  await page.reload()
  expect(await page.evaluate("document.title")).toBe("/start")
})
