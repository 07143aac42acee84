/* oxlint-disable unicorn/require-post-message-target-origin -- ports have none */
import { afterAll, beforeEach, expect, it } from "vitest"
import { soon } from "../fixtures/soon.ts"
import { appOrigin, asPage, startTestShell } from "../fixtures/startTestShell.ts"
import type { ChannelEvent } from "../interface/App.ts"
import { ChannelPort } from "./ChannelPort.ts"

/** Shows the plain channels to the page, as a real bridge script never would. */
const bridgeScript = `
  window.shell = desktopShell
  window.ports = []
  desktopShell.on("port", ({ data, ports }) => window.ports.push([data, ...ports]))`

const shell = startTestShell()
const { page } = shell.openWindow({ bridgeScript })
shell.session.serve(appOrigin, () => asPage("<script>hadBridge = typeof shell</script>"))
// All tests share one window, so each starts with a new document, in which the bridge script has
// made `ports` empty again.
beforeEach(() => page.load(`${appOrigin}/${Math.random()}`))
afterAll(shell.close)

/**
 * `post` does not wait for the page, so a test polls until the port has arrived before it touches
 * `ports[0]`.
 */
const hasPort = () => soon(() => page.evaluate("ports.length")).toBe(1)

it("is there before the page's first script, and in no frame", async () => {
  expect(await page.evaluate("hadBridge")).toBe("object")
  // The frame gets the same page, whose script notes `typeof shell` again, this time from inside
  // the frame.
  const inFrame = `new Promise((resolve) => {
    const frame = document.createElement("iframe")
    frame.src = "/frame"
    frame.onload = () => resolve(frame.contentWindow.hadBridge)
    document.body.append(frame)
  })`
  expect(await page.evaluate(inFrame)).toBe("undefined")
})

it("answers a call with the handler's value or its error, and says who calls", async () => {
  const events: ChannelEvent[] = []
  const remove = shell.channels.handle("add", (event, ...numbers) => {
    events.push(event)
    if (numbers.includes(13)) throw new Error("not 13")
    // A bigint and a Date must both survive the way back: 1n + 2n arrives as 3n, and the date
    // still answers `getTime()` with 0.
    return { sum: (numbers as bigint[]).reduce((sum, number) => sum + number), at: new Date(0) }
  })
  const call = "shell.invoke('add', 1n, 2n).then(({ sum, at }) => [String(sum), at.getTime()])"
  expect(await page.evaluate(call)).toEqual(["3", 0])
  expect(events[0]?.sender).toBe(page)
  expect(events[0]?.senderFrame).toBe(page.mainFrame)
  // Three ways to fail: the handler throws, an argument is a function, which cannot be cloned, and
  // a channel has no handler. Each rejects in the page with the message alone compared.
  const failures = `Promise.all([["add", 13], ["add", () => {}], ["other"]].map((call) =>
    shell.invoke(...call).catch((error) => error.message)))`
  expect(await page.evaluate(failures)).toEqual([
    "not 13",
    expect.stringContaining("could not be cloned"),
    "No handler for the channel other"
  ])
  remove()
})

it("keeps its port from a page that changes the browser's own functions", async () => {
  const remove = shell.channels.handle("echo", (_event, value) => value)
  // The page replaces `postMessage` and the getters of `data` and `ports` with traps that note the
  // object they were used on. An empty `caught` after a whole call shows that the bridge went
  // through none of them.
  const attempt = `(() => {
    const caught = []
    MessagePort.prototype.postMessage = function () { caught.push(this) }
    for (const name of ["data", "ports"]) {
      Object.defineProperty(MessageEvent.prototype, name, { get() { caught.push(this.target) } })
    }
    return shell.invoke("echo", "safe").then((value) => [value, caught.length])
  })()`
  expect(await page.evaluate(attempt)).toEqual(["safe", 0])
  remove()
})

it("gives ports to the page, keeps their order and tells their end once", async () => {
  const [mine, theirs] = ChannelPort.pair()
  const heard: unknown[] = []
  mine.on("message", ({ data }) => heard.push(data))
  mine.on("close", () => heard.push("closed"))
  mine.start()
  // The other end has not started, so this waits in it. `DocumentWire.post` starts that end only
  // after sending the port itself, which puts "early" behind "here" and before 0.
  mine.postMessage("early")
  page.mainFrame?.post("port", "here", [theirs])
  for (let number = 0; number < 2000; number++) mine.postMessage(number)
  await hasPort()
  // The page listens only now, after the messages were posted, so they must have been kept for it.
  // Setting `onmessage` also starts the port. Each number goes back to main, and 1999, the last,
  // ends the wait.
  const numbers = `new Promise((resolve) => {
    const [data, port] = ports[0]
    const heard = [data]
    port.onmessage = (event) => {
      heard.push(event.data)
      port.postMessage(event.data)
      if (event.data === 1999) resolve(heard)
    }
  })`
  const all = ["early", ...Array.from({ length: 2000 }, (_, number) => number)]
  expect(await page.evaluate(numbers)).toEqual(["here", ...all])
  await page.evaluate("ports[0][1].close()")
  await soon(() => heard.at(-1)).toBe("closed")
  // Comparing the whole list shows that the echoes kept their order and that "closed" came once,
  // after them.
  expect(heard).toEqual([...all, "closed"])
})

it("ends the ports of a document that goes, and gives the next one none of them", async () => {
  // Held on to, because after the next load `page.mainFrame` may no longer stand for the document
  // that owned the port.
  const frame = page.mainFrame
  const [mine, theirs] = ChannelPort.pair()
  let closes = 0
  mine.on("close", () => closes++)
  mine.start()
  frame?.post("port", null, [theirs])
  await page.load(`${appOrigin}/next`)
  expect(closes).toBe(1)
  expect(frame?.isDestroyed()).toBe(true)
  // A post to the frame that has gone must not turn up in the document that replaced it.
  frame?.post("port", null, [ChannelPort.pair()[0]])
  expect(await page.evaluate("ports.length")).toBe(0)
})

it("gives a message back that it cannot carry, and carries the next one", async () => {
  const [mine, theirs] = ChannelPort.pair()
  const heard: unknown[] = []
  mine.on("message", ({ data }) => heard.push(data))
  mine.start()
  page.mainFrame?.post("port", null, [theirs])
  await hasPort()
  // A Blob cannot be carried, so the page's own port receives the message back as `undelivered`,
  // with the reason. Main hears only "next", which shows that the port still works.
  const attempt = `new Promise((resolve) => {
    const port = ports[0][1]
    port.onmessage = ({ data: { undelivered, reason } }) => resolve([undelivered.id, reason])
    port.postMessage({ id: 7, file: new Blob() })
    port.postMessage("next")
  })`
  expect(await page.evaluate(attempt)).toEqual([7, "TypeError: A Blob cannot be sent"])
  await soon(() => heard).toEqual(["next"])
})

it("closes the port in the page when main closes its end", async () => {
  const [mine, theirs] = ChannelPort.pair()
  page.mainFrame?.post("port", null, [theirs])
  await hasPort()
  // `void` keeps `evaluate` from waiting for a promise that settles only after main closes its
  // end; the page holds it in `ended` meanwhile. Unlike `onmessage`, setting `onclose` does not
  // start the port, hence the call to `start`.
  await page.evaluate(`void (ended = new Promise((resolve) => {
    ports[0][1].onclose = () => resolve("ended")
    ports[0][1].start()
  }))`)
  mine.close()
  expect(await page.evaluate("ended")).toBe("ended")
})

it("refuses a socket that no document was seen to open", async () => {
  // Nobody introduced this random token, so `DocumentSockets` leaves the socket waiting for up to
  // a minute, and 300 ms pass without it opening.
  const open = `new Promise((resolve) => {
    const socket = new WebSocket("wss://" + location.host + "/__desktop-shell?" + crypto.randomUUID())
    socket.onopen = () => resolve("open")
    setTimeout(() => resolve("kept waiting"), 300)
  })`
  expect(await page.evaluate(open)).toBe("kept waiting")
})
