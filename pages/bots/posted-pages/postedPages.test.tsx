/*
 * Runs posted pages in a real browser and listens to what their scripts post to the windows around
 * them. The first test follows the user's choice to run scripts across texts and paths. The second
 * lets a hostile page try many ways out and checks that it reports none that worked.
 */
import { expect, it, onTestFinished } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../../base/design-system/gallery/mount.tsx"
import { ExamplePage } from "./examples/ExamplePage.tsx"
import { htmlFrameDocument } from "./htmlFrameDocument.ts"

/** What the framed pages say. */
function hear(): unknown[] {
  const heard: unknown[] = []
  const listen = ({ data }: MessageEvent): void => {
    // The sandbox's own messages are objects; the words of the pages are strings.
    if (typeof data === "string") heard.push(data)
  }
  addEventListener("message", listen)
  onTestFinished(() => removeEventListener("message", listen))
  return heard
}

/** Tells all pages around it: the test is one of them. */
const tell = `const tell = (word) => {
  for (let page = window; page !== top; page = page.parent) page.parent.postMessage(word, "*")
}`
/**
 * The braces keep `tell` to its own block, so that several such scripts can stand in one page.
 */
const says = (word: string): string => `<script>{ ${tell}; tell("${word}") }</script>`

const show = (html: string, path = "bots/oska/a.html") =>
  mount(
    <div style={{ height: 300 }}>
      <ExamplePage path={path} title="A" html={html} />
    </div>
  )
const ready = () => expect.poll(() => document.querySelector("[data-state=ready]")).not.toBeNull()

it("runs a page's scripts once its user has allowed this very text", async () => {
  // The choice outlasts a run of the tests, so an earlier one would start the scripts unasked.
  localStorage.removeItem("posted-page-scripts")
  const heard = hear()
  const turnOn = page.getByRole("button", { name: "Turn on scripts" })

  const first = says("first")
  let close = await show(first)
  await ready()
  // The page is drawn by now, and its script has not run.
  expect(heard).toEqual([])
  // A press that comes too soon was meant for something else.
  await expect
    .poll(async () => {
      // Once a press has worked the button is gone, and a further click would fail; that failure
      // is ignored.
      await turnOn.click({ timeout: 500 }).catch(() => {})
      return heard
    })
    .toEqual(["first"])
  await expect.element(turnOn).not.toBeInTheDocument()
  close()

  // The same path with another text: the choice is tied to the digest of the text, so it doesn't
  // hold here.
  close = await show(says("second"))
  await ready()
  await expect.element(turnOn).toBeVisible()
  close()
  // The same text at another path has not been allowed either.
  close = await show(first, "bots/other/a.html")
  await ready()
  await expect.element(turnOn).toBeVisible()
  close()
  // Path and text are both as they were, so the script runs again without a press.
  await show(first)
  await expect.poll(() => heard).toEqual(["first", "first"])
})

it("lets nothing of a page outside, also while its scripts run", async () => {
  const heard = hear()
  const outside = `${location.origin}/outside`
  // Storage and the parent's document are out of reach because the frame has an origin of its own,
  // and `open` gives null without leave for popups. The rest is for the content policy to stop,
  // which names the directive it used.
  const html = `<meta http-equiv="refresh" content="0;${outside}"><base href="${outside}">
    <a id="link" href="${outside}" ping="${outside}">a</a>
    <form action="${outside}"><button id="send">b</button></form>
    <script>
      const blocked = new Set()
      addEventListener("securitypolicyviolation", ({ effectiveDirective }) => blocked.add(effectiveDirective))
      ${tell}
      const tries = {
        fetch: () => fetch("${outside}"),
        picture: () => new Promise((done, fail) => Object.assign(new Image(), { onload: done, onerror: fail, src: "${outside}" })),
        frame: () => { const frame = document.body.appendChild(document.createElement("iframe")); frame.src = "${outside}"; return Promise.reject() },
        storage: async () => localStorage.length,
        parent: async () => parent.document,
        window: async () => { if (!open("${outside}")) throw 0 },
        beacon: async () => { navigator.sendBeacon("${outside}"); await new Promise((done) => setTimeout(done, 100)); if (blocked.has("connect-src")) throw 0 }
      }
      const run = async () => {
        document.querySelector("#link").click()
        document.querySelector("#send").click()
        for (const [name, attempt] of Object.entries(tries)) await attempt().then(() => tell(name + " got out"), () => {})
        const link = document.body.appendChild(document.createElement("a"))
        link.href = "${outside}"
        link.click()
        setTimeout(() => { tell([...blocked].sort().join(" ")); location.href = "${outside}" }, 100)
      }
      run()
    </script>`
  const frame = document.body.appendChild(document.createElement("iframe"))
  onTestFinished(() => frame.remove())
  // The title tries to close its element and bring in a script. If it were not escaped, "title"
  // would be heard.
  frame.srcdoc = htmlFrameDocument({
    html,
    title: `"></title>${says("title")}`,
    colorScheme: "light",
    scripts: true
  })
  // Before the load, `contentDocument` may still be the empty first one, and a listener there
  // would hear nothing.
  await new Promise((loaded) => frame.addEventListener("load", loaded, { once: true }))
  const violations: string[] = []
  frame.contentDocument!.addEventListener("securitypolicyviolation", ({ effectiveDirective }) =>
    violations.push(effectiveDirective)
  )
  // Comes from the last step, where the page sends its own frame elsewhere: the document around it
  // lets no frame load.
  await expect.poll(() => violations).toEqual(["frame-src"])
  // One entry in all, so no attempt has reported that it got out.
  expect(heard).toEqual(["connect-src frame-src img-src"])
})
