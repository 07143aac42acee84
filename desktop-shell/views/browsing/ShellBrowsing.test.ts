/*
 * Drives an embedded view with real pages, which a handler in the profile's session serves. Input
 * takes two ways: through the window's page, as a user's does, or through the view's own protocol,
 * as a program's does, and several tests compare the two. The tests share one view and run in
 * order, so each has to leave it with the zoom, size and content that later ones count on. `asked`
 * and `copied` collect what reached the server and the clipboard, which also shows what did not.
 */
import { join } from "node:path"
import { afterAll, beforeAll, expect, it } from "vitest"
import { inputOf } from "../../fixtures/inputOf.ts"
import { soon } from "../../fixtures/soon.ts"
import { appOrigin, asPage, startTestShell } from "../../fixtures/startTestShell.ts"
import type { FoundInPage } from "../../interface/Page.ts"
import type { ClipboardContent } from "../../interface/System.ts"
import { PrivateHosts } from "../../session/PrivateHosts.ts"
import { ShellView } from "../ShellView.ts"
import { ViewProfiles } from "../ViewProfiles.ts"

const shell = startTestShell(`<body style="margin: 0">`)
const profiles = new ViewProfiles({
  folder: join(shell.session.settings.folder, "views"),
  domain: shell.addresses.domain,
  privateHosts: new PrivateHosts(),
  appearance: shell.desktop.appearance,
  // The profile's browser starts with this as its `force-device-scale-factor`.
  highestScale: () => 2
})
/**
 * Lies under `views.` and the app's domain, which is the domain that `ViewProfiles` gives to the
 * addresses of its sessions.
 */
const origin = `https://web.views.${shell.addresses.domain}`
const asked: string[] = []
const session = profiles.get("web")
session.serve(origin, ({ url, headers }) => {
  const { pathname, search } = new URL(url)
  asked.push(pathname)
  if (pathname === "/worker.js") {
    // Fetches the path that it is sent and answers on the port that came along: true for any
    // response, false when the request fails.
    const script = `onmessage = ({ data, ports }) =>
      fetch(data).then(() => ports[0].postMessage(true), () => ports[0].postMessage(false))`
    return new Response(script, { headers: { "content-type": "text/javascript" } })
  }
  // The address itself is allowed and only its target is refused, so a check of the first address
  // alone would let this through.
  if (pathname === "/away") {
    return new Response(null, { status: 302, headers: { location: `/refused${search}` } })
  }
  // A wrong password gets the same 401 as none, which makes the browser ask again.
  const isKnown = headers.get("authorization") === `Basic ${btoa("nora:rind")}`
  if (pathname === "/cellar" && !isKnown) {
    return new Response("For strangers", {
      status: 401,
      headers: { "www-authenticate": `Basic realm="Cellar"` }
    })
  }
  // The field covers 0 to 100 across and the link 200 to 300, both at the top. "soft cheese"
  // counts twice: once across the `<b>`, and once with capitals and a line break. The hidden text
  // and the unsearched paragraph do not count.
  return asPage(`
    <title>Page ${pathname}</title>
    <link rel="icon" href="/small.png"><link rel="icon" href="/large.png">
    <style>body { margin: 0 } #field, #next { position: absolute; top: 0; width: 100px }</style>
    <input id="field"><a id="next" href="/next" style="left: 200px">next</a>
    <p style="margin-top: 60px">soft <b>che</b>ese and <span hidden>soft cheese</span>
    <p data-desktop-shell-unsearched>soft cheese</p>
    <p>Soft
       Cheese`)
})
// The handler would answer this path like any other page, so a request that slipped through would
// show up in `asked`.
session.refuseRequests((url) => new URL(url).pathname === "/refused")

const window = shell.openWindow()
/**
 * Keys and presses go to the window's page, and reach the view only by way of it.
 */
const { key, press } = inputOf(() => window.page.target?.session)
const copied: ClipboardContent[] = []
const help = {
  menus: shell.desktop.menus,
  clipboard: { read: async () => ({}), write: async (content) => void copied.push(content) }
} satisfies ConstructorParameters<typeof ShellView>[2]
function openView() {
  const view = new ShellView(session, window, help)
  // Copies and pickers find their view among those registered here, by the page that sent them.
  profiles.keepFor(session, view)
  return { view, page: view.page, browsing: view.browse() }
}
const { view, page, browsing } = openView()

beforeAll(async () => {
  await window.page.load(appOrigin)
  // The offset counts in every press below: 150, 110 in the window is 50, 10 in the page.
  view.setBounds({ x: 100, y: 100, width: 400, height: 300 })
  view.show()
  await page.load(`${origin}/first`)
})
afterAll(async () => {
  await profiles.close()
  await shell.close()
})

/**
 * The default is taken apart at each call, so `soon` sees the current history every time it tries
 * again.
 */
const places = ({ history } = browsing) =>
  history?.entries.map(({ url, title }, index) => {
    const name = `${url.replace(origin, "")} ${title.replace("Page ", "")}`
    return index === history.index ? `*${name}` : name
  })

it("goes back and forward, also to pages of an earlier start", async () => {
  await page.evaluate("next.click()")
  await soon(() => places()).toEqual(["/first /first", "*/next /next"])
  await browsing.go(-1)
  await soon(() => places()).toEqual(["*/first /first", "/next /next"])

  const later = openView()
  const entries = ["/a", "/b", "/c"].map((path) => ({ url: origin + path, title: `Page ${path}` }))
  // Only "/b" loads. The other two are known by address, without an entry in the browser.
  await later.browsing.restore({ entries, index: 1 })
  await soon(() => places(later.browsing)).toEqual(["/a /a", "*/b /b", "/c /c"])
  // "/a" loads by its address and takes its old place. As a plain new page it would have cut off
  // "/c".
  await later.browsing.go(-1)
  await soon(() => places(later.browsing)).toEqual(["*/a /a", "/b /b", "/c /c"])
  await later.browsing.go(2)
  await soon(() => later.page.evaluate("location.pathname")).toBe("/c")
  expect(asked).not.toContain("/refused")
  later.view.close()
})

it("tells when a page has another title", async () => {
  // The first test went back to "/first", so the shown entry is the one at 0.
  await page.evaluate("document.title = 'Seven new messages'")
  await soon(() => browsing.history?.entries[0]?.title).toBe("Seven new messages")
})

it("tells where the page goes, and of its icons", async () => {
  const told: unknown[] = []
  browsing.on("navigation-started", (url, isSameDocument) => {
    told.push([url.replace(origin, ""), isSameDocument])
  })
  browsing.on("favicons-changed", (urls) => told.push(urls))
  await page.load(`${origin}/icons`)
  await page.evaluate("void history.pushState(null, '', '/pushed')")
  const icons = [`${origin}/small.png`, `${origin}/large.png`]
  // The whole list is compared, so the order counts as well: the start of the load, its icons,
  // then the change within the same document.
  await soon(() => told).toEqual([["/icons", false], icons, ["/pushed", true]])
})

it("finds text across elements, one place after the other", async () => {
  const found: FoundInPage[] = []
  page.on("found-in-page", (result) => found.push(result))
  const search = async (text: string, isBackwards = false) => {
    // Waits for one more result than before, so that each search ends before the next begins.
    const count = found.length
    page.findInPage({ text, isBackwards })
    await soon(() => found.length).toBe(count + 1)
    const { activeMatchOrdinal, matches } = found.at(-1)!
    return [activeMatchOrdinal, matches]
  }
  // With two places the third search wraps around to 1, and the one backwards from there wraps to
  // 2. An open parenthesis would be an error in a regular expression; here it is plain text
  // without a match.
  expect([
    await search("soft cheese"),
    await search("soft cheese"),
    await search("soft cheese"),
    await search("soft cheese", true),
    await search("rind (")
  ]).toEqual([
    [1, 2],
    [2, 2],
    [1, 2],
    [2, 2],
    [0, 0]
  ])
  page.stopFindInPage()
})

it("begins to find where somebody reads, in the page's main part", async () => {
  await page.evaluate(`document.body.insertAdjacentHTML("beforeend", "<div id=parts><nav>brine</nav>" +
    "<main style='height: 90px; overflow: auto'>brine<p style='height: 200px'><p>brine</main></div>")`)
  // Scrolled to the end, the main part shows only its last "brine". The one in `nav` and the first
  // in `main` come earlier in the page, hence 3 of 3.
  await page.evaluate("document.querySelector('main').scrollTo(0, 999)")
  const found: FoundInPage[] = []
  page.on("found-in-page", (result) => found.push(result))
  page.findInPage({ text: "brine" })
  await soon(() => found).toEqual([{ activeMatchOrdinal: 3, matches: 3 }])
  page.stopFindInPage()
  // Later tests get the page without the added parts.
  await page.evaluate("document.querySelector('#parts').remove()")
})

it("makes the page larger, and the pointer still meets what it shows", async () => {
  // The view keeps its 400 by 300 pixels in the window, so at twice the size the page has room for
  // 200 by 150 of its own.
  browsing.setZoomFactor(2)
  await soon(() => page.evaluate("[innerWidth, innerHeight]")).toEqual([200, 150])
  // Takes the focus away first, so that only the press can give it to the field. It lands at 190,
  // 10 in the view, which is 95, 5 in the page.
  await page.evaluate("document.activeElement.blur()")
  // The field ends at 100 of the page's pixels, which are 200 of the window's.
  await press(290, 110)
  await soon(() => page.evaluate("document.activeElement.id")).toBe("field")
  // A program counts in the page's.
  const beside = { type: "mousePressed", x: 150, y: 10, button: "left", clickCount: 1 } as const
  // 150 lies beside the field, which ends at 100. Taken for the window's pixels it would be 75 and
  // keep the focus there.
  await browsing.protocol()!.send("Input.dispatchMouseEvent", beside)
  await soon(() => page.evaluate("document.activeElement.id")).toBe("")
  browsing.setZoomFactor(1)
  await soon(() => page.evaluate("innerWidth")).toBe(400)
})

it("shows what an input method has so far", async () => {
  await press(150, 110)
  await soon(() => page.evaluate("document.activeElement.id")).toBe("field")
  const keyboard = window.page.target!.session
  const compose = (text: string) =>
    keyboard.send("Input.imeSetComposition", {
      text,
      selectionStart: text.length,
      selectionEnd: text.length
    })
  // Each composition replaces the one before, and the inserted text replaces the last: the field
  // ends with two characters and not with five.
  await compose("にほ")
  await soon(() => page.evaluate("field.value")).toBe("にほ")
  await compose("にほん")
  await soon(() => page.evaluate("field.value")).toBe("にほん")
  await keyboard.send("Input.insertText", { text: "日本" })
  await soon(() => page.evaluate("field.value")).toBe("日本")
})

it("lets a page copy when the user has asked for it, and not when a program has", async () => {
  // The handler copies in both ways that pages have. Without its `href` the link no longer leads
  // away from the page.
  await page.evaluate(`
    globalThis.clicks = 0
    next.removeAttribute("href")
    next.onclick = async () => {
      const words = "click " + ++clicks
      await navigator.clipboard.writeText(words)
      addEventListener("copy", (event) => {
        event.clipboardData.setData("text/plain", words + ", the old way")
        event.preventDefault()
        event.stopImmediatePropagation()
      }, { once: true })
      document.execCommand("copy")
    }`)
  const click = { x: 210, y: 10, button: "left", clickCount: 1 } as const
  for (const type of ["mousePressed", "mouseReleased"] as const) {
    await browsing.protocol()!.send("Input.dispatchMouseEvent", { type, ...click })
  }
  // The handler has run for the program's click. Had that click copied anything, it would come
  // first in `copied`, and the comparison below would fail.
  await soon(() => page.evaluate("clicks")).toBe(1)
  // The same spot as before, 210, 10 in the page, but pressed through the window.
  await press(310, 110)
  await soon(() => copied).toEqual([{ text: "click 2" }, { text: "click 2, the old way" }])
})

it("tells the user's input from a program's", async () => {
  let inputs = 0
  view.on("user-input", () => inputs++)
  const protocol = browsing.protocol()!
  const typed = { type: "keyDown", key: "x", text: "x" } as const
  await page.evaluate("field.value = ''; field.focus()")
  await protocol.send("Input.dispatchKeyEvent", typed)
  await soon(() => page.evaluate("field.value")).toBe("x")
  expect(inputs).toBe(0)
  // Shift alone is not counted: after it and the letter there is one input.
  await key("Shift")
  await key("y")
  await soon(() => page.evaluate("field.value")).toBe("xy")
  expect(inputs).toBe(1)
})

it("lets somebody answer the page's questions, once", async () => {
  // Nobody listens yet, so the questions are dismissed: null for the prompt, false for the
  // confirmation.
  expect(await page.evaluate("[prompt('How old?', '3'), confirm('Sure?')]")).toEqual([null, false])
  // The first answer aborts the signal before it is passed on, and the second then does nothing.
  browsing.once("dialog-opened", ({ type, message, defaultText, answer, signal }) => {
    answer(true, `${type} ${message} ${defaultText}`)
    answer(false)
    expect(signal.aborted).toBe(true)
  })
  expect(await page.evaluate("prompt('How old?', '3')")).toBe("prompt How old? 3")
})

it("lets somebody sign in where a server asks for a password", async () => {
  // Without a listener the load still ends, with the page that came with the 401.
  await page.load(`${origin}/cellar`)
  expect(await page.evaluate("document.body.textContent")).toBe("For strangers")
  // Both are used up at the end: the wrong one leads to a second question, which the right one
  // answers.
  const passwords = ["wrong", "rind"]
  browsing.on("password-wanted", ({ origin: asking, answer }) => {
    expect(asking).toBe(origin)
    answer({ username: "nora", password: passwords.shift()! })
  })
  await page.load(`${origin}/cellar`)
  expect([await page.evaluate("document.title"), passwords]).toEqual(["Page /cellar", []])
})

it("sends nothing to an address that is refused, whatever leads there", async () => {
  await page.load(`${origin}/first`)
  const reach = (how: string) => page.evaluate(`${how}.then(() => true, () => false)`)
  // This would be false even if the request went through, since a page is no picture. For the
  // image only `asked` tells whether it was refused.
  const image = "Object.assign(new Image(), { src: '/away?image' }).decode()"
  expect([
    await reach("fetch('/refused')"),
    await reach("fetch('/away')"),
    await reach(image)
  ]).toEqual([false, false, false])
  await expect(page.load(`${origin}/away`)).rejects.toThrow("ERR_BLOCKED_BY_CLIENT")
  // The fetch, the image and the load. The worker's request comes later and would make it four.
  expect(asked.filter((path) => path === "/away")).toHaveLength(3)
  // Registration can resolve before the worker is active, so the message goes to whichever state
  // it has reached.
  const askWorker = (path: string) =>
    page.evaluate(`(async () => {
      const { active, installing, waiting } = await navigator.serviceWorker.register("/worker.js")
      const { port1, port2 } = new MessageChannel()
      const answer = new Promise((resolve) => (port1.onmessage = ({ data }) => resolve(data)))
      ;(active ?? waiting ?? installing).postMessage("${path}", [port2])
      return answer
    })()`)
  await page.load(`${origin}/first`)
  // The first path is allowed and shows that the worker can fetch at all, so the other two fail
  // because of the refusal.
  expect([await askWorker("/next"), await askWorker("/refused"), await askWorker("/away")]).toEqual(
    [true, false, false]
  )
  expect(asked).not.toContain("/refused")
})

it("forgets what pages have kept, and those that are open come back empty", async () => {
  await page.load(`${origin}/first`)
  // With `max-age` the cookie outlives the browser's session, so its absence later is not just
  // that of a session cookie.
  await page.evaluate("document.cookie = 'me=Nora; max-age=9999'; localStorage.me = 'Nora'")
  await session.forget()
  await page.reload()
  // An empty cookie string and a missing key join to "undefined".
  expect(await page.evaluate("document.cookie + localStorage.me")).toBe("undefined")
})
