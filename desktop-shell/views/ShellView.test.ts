/*
 * Tries views in real browsers: input goes in at the window's page, and the results are read from
 * screenshots, from the view's page or from a clipboard in memory. Most tests share one window and
 * one view and depend on their order, since each begins with what the last one left. The test that
 * destroys the window ends this sharing, and those after it open their own. The last one wipes the
 * profiles' data.
 */
import { mkdirSync, readdirSync } from "node:fs"
import { join } from "node:path"
import { afterAll, beforeAll, expect, it } from "vitest"
import { inputOf } from "../fixtures/inputOf.ts"
import { soon } from "../fixtures/soon.ts"
import { appOrigin, asPage, startTestShell } from "../fixtures/startTestShell.ts"
import type { ClipboardContent } from "../interface/System.ts"
import { PrivateHosts } from "../session/PrivateHosts.ts"
import { ShellView } from "./ShellView.ts"
import { ViewProfiles } from "./ViewProfiles.ts"

/**
 * The blue square lies inside the area of the view and has a `z-index`, so it must stay visible
 * above it. The listeners run in the capture phase, before any other element could stop an event.
 */
const shell = startTestShell(`
  <body style="margin: 0; background: white">
  <div style="position: fixed; z-index: 1; left: 300px; top: 200px; width: 50px; height: 50px; background: blue"></div>
  <script>
    const heard = []
    for (const type of ["pointerdown", "mousedown", "click", "keydown", "wheel"])
      addEventListener(type, () => heard.push(type), true)
  </script>`)
const profiles = new ViewProfiles({
  folder: join(shell.session.settings.folder, "views"),
  domain: shell.addresses.domain,
  privateHosts: new PrivateHosts(),
  appearance: shell.desktop.appearance,
  highestScale: () => 2
})
const guestOrigin = `https://guest.views.${shell.addresses.domain}`
const session = profiles.get("guests")
// The fields stand 50 pixels apart from the top of the page. The view begins at 100, 100 in the
// window, so presses at a height of 110, 160, 210 and 260 hit the text, the list, the file field
// and the colour field.
session.serve(guestOrigin, () =>
  asPage(`
    <style>body { margin: 0; background: lime } input, select { position: absolute; width: 100px }</style>
    <input id="field" value="some words" style="top: 0">
    <select id="list" style="top: 50px"><option>one<option>two</select>
    <input id="file" type="file" accept=".txt" style="top: 100px">
    <input id="color" type="color" style="top: 150px">`)
)
const window = shell.openWindow()
/**
 * Input goes to the window's page and not to the view's, so it takes the whole way through the
 * window.
 */
const { key, press } = inputOf(() => window.page.target?.session)
/**
 * Takes the place of the system's clipboard, so that the tests can look into it and leave the real
 * one alone.
 */
let clipboard: ClipboardContent = {}
const help = {
  menus: shell.desktop.menus,
  clipboard: {
    read: async () => clipboard,
    write: async (content: ClipboardContent) => void (clipboard = content)
  }
}
const view = new ShellView(session, window, help)
profiles.keepFor(session, view)

beforeAll(async () => {
  await window.page.load(appOrigin)
  // The view covers 100 to 500 across and 100 to 400 down. The point 110, 390 is therefore inside
  // it, and 90, 390 just outside.
  view.setBounds({ x: 100, y: 100, width: 400, height: 300 })
  view.show()
  await view.page.load(guestOrigin)
})
afterAll(async () => {
  await profiles.close()
  await shell.close()
})

/** What the user sees of the window: strong colours only, since pictures of views are not exact. */
async function colorAt(x: number, y: number, shown = window): Promise<string> {
  const shot = await shown.page.target?.session.send("Page.captureScreenshot")
  // The window's page serves as decoder. The picture is drawn shifted by the wanted point, so that
  // this point lands on the only pixel of the canvas. Each channel is rounded to 0 or 1: a
  // slightly wrong lime such as 3, 250, 8 still gives "010".
  const bytes = await window.page.evaluate(`(async () => {
    const picture = await createImageBitmap(await (await fetch("data:image/png;base64,${shot?.data}")).blob())
    const context = new OffscreenCanvas(1, 1).getContext("2d")
    context.drawImage(picture, ${-x}, ${-y})
    return [...context.getImageData(0, 0, 1, 1).data.slice(0, 3)].map((byte) => Math.round(byte / 255))
  })()`)
  return (bytes as number[]).join("")
}
const white = "111"
const lime = "010"
const blue = "001"

it("shows a page above the window's own and below what lies over that", async () => {
  await soon(() => colorAt(110, 390)).toBe(lime)
  // The second point is in the blue square, which spans 300 to 350 across and 200 to 250 down.
  expect([await colorAt(90, 390), await colorAt(320, 220)]).toEqual([white, blue])
  view.hide()
  await soon(() => colorAt(110, 390)).toBe(white)
  view.show()
  // Now the view spans 200 to 500 and 100 to 300, so 210, 290 is near its lower left corner. The
  // page inside must take the new size too.
  view.setBounds({ x: 200, y: 100, width: 300, height: 200 })
  await soon(() => colorAt(210, 290)).toBe(lime)
  expect(await view.page.evaluate("[innerWidth, innerHeight]")).toEqual([300, 200])
  view.setBounds({ x: 100, y: 100, width: 400, height: 300 })
  await soon(() => colorAt(110, 390)).toBe(lime)
})

it("is as sharp as the window, also enlarged, and round where it is told to", async () => {
  // A window of its own, because the changed scale would move the points that the other tests look
  // at.
  const sharp = shell.openWindow()
  await sharp.page.load(appOrigin)
  await sharp.page.target?.session.send("Emulation.setDeviceMetricsOverride", {
    width: 800,
    height: 600,
    deviceScaleFactor: 2,
    mobile: false
  })
  const striped = new ShellView(session, sharp, help)
  striped.setBounds({ x: 100, y: 100, width: 200, height: 200 })
  striped.setCornerRadii([40, 0, 0, 0])
  striped.show()
  await striped.page.load(guestOrigin)
  const stripe = (width: number) =>
    striped.page.evaluate(
      `document.body.style.background = 'fixed repeating-linear-gradient(90deg, black 0 ${width}px, lime ${width}px ${2 * width}px)'`
    )
  // At two device pixels for each of the page's, half a pixel is one device pixel. Neighbours can
  // differ in colour only if the view is drawn at the full scale.
  await stripe(0.5)
  // In the window's pixels, two for each of the page's.
  const colorsFrom = (x: number, y: number) =>
    Promise.all([colorAt(x, y, sharp), colorAt(x + 1, y, sharp)])
  await soon(() => colorsFrom(400, 500)).toEqual(["000", lime])
  // This is one pixel inside the view's upper left corner. The radius of 40 cuts it off, so the
  // white window shows.
  expect(await colorsFrom(202, 202)).toEqual([white, white])
  // Enlarged twice, a pixel of the page covers four device pixels, so a stripe of 0.25 is again
  // exactly one.
  striped.browse().setZoomFactor(2)
  await stripe(0.25)
  await soon(() => colorsFrom(400, 500)).toEqual(["000", lime])
  sharp.destroy()
})

it("takes what the user does there, and the window's page hears none of it", async () => {
  await press(150, 110)
  await soon(() => view.page.evaluate("document.activeElement.id")).toBe("field")
  await view.page.evaluate("field.select()")
  await key("x")
  await soon(() => view.page.evaluate("field.value")).toBe("x")
  await press(150, 160)
  // The list opens as part of the view's page, thanks to the style sheet that `ShellView` inserts,
  // so the keys can move and choose in it.
  await soon(() => view.page.evaluate("list.matches(':open')")).toBe(true)
  await key("ArrowDown")
  await key("Enter")
  await soon(() => view.page.evaluate("list.value")).toBe("two")
  expect(await window.page.evaluate("heard")).toEqual([])
})

it("is what the window's menu edits while it has the focus, also after the menu had it", async () => {
  await press(150, 110)
  await soon(() => view.page.evaluate("document.activeElement.id")).toBe("field")
  await view.page.evaluate("field.value = 'soft cheese'; field.select()")
  await key("Shift")
  // Not awaited here: the menu closes only after the Enter below.
  const closed = shell.desktop.menus.popup(window, [{ type: "role", role: "copy" }], {
    x: 8,
    y: 40
  })
  await soon(() => window.page.evaluate(`document.querySelector(":popover-open") !== null`)).toBe(
    true
  )
  // The menu has the focus at this moment, yet the text must come from the field in the view.
  await key("Enter")
  await closed
  await soon(() => clipboard.text).toBe("soft cheese")
})

it("has the user pick files in the window", async () => {
  const session = window.page.target!.session
  // Keeps the system's dialog from opening. The browser reports the field that asks for files
  // instead, and the handler below fills it.
  await session.send("Page.setInterceptFileChooserDialog", { enabled: true })
  const files = [join(import.meta.dirname, "ShellView.ts")]
  const stop = session.on("Page.fileChooserOpened", ({ backendNodeId }) => {
    void session.send("DOM.setFileInputFiles", { files, backendNodeId: backendNodeId! })
  })
  await press(150, 210)
  await soon(() => view.page.evaluate("file.files[0]?.name")).toBe("ShellView.ts")
  stop()
  // From here on the window's file fields behave as usual again.
  await session.send("Page.setInterceptFileChooserDialog", { enabled: false })
})

it("opens the pickers of fields in the window", async () => {
  await press(150, 260)
  const { session } = window.page.target!
  await session.send("DOM.enable")
  const findPicker = async () => {
    // With `pierce` the search also goes into shadow roots and frames.
    const { nodes } = await session.send("DOM.getFlattenedDocument", { depth: -1, pierce: true })
    return nodes.find(({ nodeName }) => nodeName === "INPUT")?.backendNodeId
  }
  const { object } = await session.send("DOM.resolveNode", { backendNodeId: (await findPicker())! })
  // Answers false until the field is a colour field, which makes `soon` ask again. Setting `value`
  // from a script fires no event, so the function sends the `input` event itself.
  const pick = `function () {
    if (this.type !== "color") return false
    this.value = "#00ff00"
    return this.dispatchEvent(new Event("input"))
  }`
  const call = { objectId: object.objectId!, functionDeclaration: pick, returnByValue: true }
  await soon(async () => {
    const { result } = await session.send("Runtime.callFunctionOn", call)
    return result.value as boolean
  }).toBe(true)
  await soon(() => view.page.evaluate("color.value")).toBe("#00ff00")
  await key("Escape")
})

it("copies to the user's clipboard with the menu, which opens in the window", async () => {
  await view.page.evaluate("field.value = 'rare words'; field.select()")
  // The press is on the view, but the menu is looked for in the window's page, where it has to
  // open.
  await press(150, 110, "right")
  await soon(() => window.page.evaluate("document.querySelector(':popover-open') !== null")).toBe(
    true
  )
  await key("ArrowDown")
  await key("ArrowDown")
  await key("Enter")
  // The whole object is compared, so neither markup nor a picture may come along with the text.
  await soon(() => clipboard).toEqual({ text: "rare words" })
})

it("keeps the app's hosts and cookies from the pages in it", async () => {
  // Set in the app's session for the guests' own address. A shared store would therefore show it
  // in the views' session.
  await shell.session.cookies.set({ url: guestOrigin, name: "own", value: "1" })
  expect(await session.cookies.get(guestOrigin)).not.toContainEqual(
    expect.objectContaining({ name: "own" })
  )
  // With `no-cors` a missing permission of the app's server does not fail the request, so a
  // failure means that the host was not reached.
  const isReached = `fetch("${appOrigin}", { mode: "no-cors" }).then(() => true, () => false)`
  expect(await view.page.evaluate(isReached)).toBe(false)
})

it("joins a session's script in every frame to the main process, and no script of the page", async () => {
  const heard: unknown[] = []
  session.channels.on("hello", ({ senderFrame }, ...args) => {
    heard.push(args)
    senderFrame?.post("answer", { number: 7 })
  })
  // Leaves the top frame at once, so the greeting comes from the inner frame. What it sends shows
  // how early it runs: the document is still loading, and the element `field` does not exist yet.
  const source = `if (window.top === window) return
    desktopShell.on("answer", ({ number }) => (window.answer = number))
    desktopShell.send("hello", document.readyState, typeof field)`
  session.addFrameScript({ id: "greeter", source })
  const other = new ShellView(session, window, help)
  await other.page.load(guestOrigin)
  // The empty `then` drops the load event, which would otherwise be the result of the evaluation.
  await other.page.evaluate(`new Promise((resolve) => {
    const frame = Object.assign(document.createElement("iframe"), { src: "/frame", onload: resolve })
    document.body.append(frame)
  }).then(() => {})`)
  await soon(() => other.page.evaluate("frames[0].answer")).toBe(7)
  // The script's `answer` is on the frame's window for the page to see, but the bridge that
  // fetched it is not.
  expect(await other.page.evaluate("typeof frames[0].desktopShell")).toBe("undefined")
  expect(heard).toContainEqual(["loading", "undefined"])
  other.close()
})

it("is empty when its process has ended, and comes back with the next load", async () => {
  await soon(() => colorAt(110, 390)).toBe(lime)
  // Ends only the process of the page. The view stays open, and the window's white must show
  // through instead of a last picture.
  await view.page.kill()
  await soon(() => colorAt(110, 390)).toBe(white)
  await view.page.reload()
  await soon(() => colorAt(110, 390)).toBe(lime)
})

it("stays when the window's page loads anew, and closes with the window", async () => {
  await window.page.reload()
  // The new document knows of no views, so this passes only if the view is placed again after the
  // load.
  await soon(() => colorAt(110, 390)).toBe(lime)
  window.destroy()
  expect([view.isVisible(), view.page.isDestroyed()]).toEqual([false, true])
})

it("starts another browser for the first view after a rest", async () => {
  const { process: before } = await session.browser()
  // Not awaited before the next view opens, so that the view asks for a browser while the old one
  // is being put to rest.
  const isResting = session.rest()
  const next = new ShellView(session, shell.openWindow(), help)
  await next.page.load(guestOrigin)
  await isResting
  // Another process number proves that a new browser was started and the old one not used again.
  expect((await session.browser()).process.pid).not.toBe(before.pid)
  expect(await next.page.evaluate("field.value")).toBe("some words")
})

it("forgets all that views have kept, and closes them", async () => {
  const folder = join(shell.session.settings.folder, "views")
  // A folder that no running session knows of has to go as well.
  mkdirSync(join(folder, "of an earlier start"))
  const last = new ShellView(session, shell.openWindow(), help)
  profiles.keepFor(session, last)
  await last.page.load(guestOrigin)
  // With `max-age` the cookie outlives the browser's session, so ending the browser alone would
  // not remove it.
  await last.page.evaluate("document.cookie = 'me=Nora; max-age=9999'; localStorage.me = 'Nora'")
  await profiles.forget()
  expect([last.page.isDestroyed(), readdirSync(folder)]).toEqual([true, []])

  const next = new ShellView(session, shell.openWindow(), help)
  await next.page.load(guestOrigin)
  // No cookie gives an empty string and the missing entry gives undefined; joined, they read
  // "undefined".
  expect(await next.page.evaluate("document.cookie + localStorage.me")).toBe("undefined")
})
