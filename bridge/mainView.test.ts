/*
 * Runs the bundled main view script in a page of a test shell and looks at it from both ends.
 * Scripts evaluated in the page play the user, while messages on three channels gather in heard.
 * Each test starts with a freshly loaded page and an empty heard, so it sees only what it caused
 * itself.
 */
import { afterAll, beforeAll, beforeEach, expect, it } from "vitest"
import { RecordingChannels } from "#shared/desktop/recording/channels.ts"
import { CoreChannels, WindowControlChannels } from "#shared/desktop/shell/channels.ts"
import { soon } from "../desktop-shell/fixtures/soon.ts"
import { appOrigin, startTestShell } from "../desktop-shell/fixtures/startTestShell.ts"
import type { AppWindow } from "../desktop-shell/interface/AppWindow.ts"
import { bundleMainView } from "./fixtures/bundleMainView.ts"

const shell = startTestShell(`
  <script type="module">window.classAtFirst = document.documentElement.className</script>
  <style>body { margin: 0 }</style>
  <header style="height: 40px; --desktop-window-drag: drag">
    Title <button style="--desktop-window-drag: no-drag">Menu</button>
    <i data-no-drag-patch style="position: fixed; left: 200px; top: 0; width: 50px; height: 20px;
      pointer-events: none"></i>
  </header>
  <p data-radix-popper-content-wrapper><b role="dialog" data-state="open">A popover</b></p>`)
let page: AppWindow["page"]
/** What the page sent to the main process, in order. */
let heard: unknown[][] = []
for (const channel of [
  WindowControlChannels.MODAL_OPEN_CHANGED,
  WindowControlChannels.WINDOW_DRAG,
  RecordingChannels.TRANSCRIBE_RESULT
]) {
  shell.channels.on(channel, (_event, ...args) => heard.push(args))
}
shell.channels.handle("still there?", () => true)

beforeAll(async () => {
  // The page can wait until what it sent before has been heard.
  const bridgeScript = `${await bundleMainView()}; settle = () => desktopShell.invoke("still there?")`
  ;({ page } = shell.openWindow({ bridgeScript }))
})
// Loading makes the page report that no dialog is open. Settling before heard is emptied keeps
// that report out of the tests.
beforeEach(async () => {
  await page.load(`${appOrigin}/`)
  await page.evaluate("settle()")
  heard = []
})
afterAll(shell.close)

it("marks a dark document before its scripts run, and follows the system from then on", async () => {
  const { appearance } = shell.desktop
  appearance.setTheme("dark")
  // The page was loaded before the theme changed. Only a new load shows whether the class is there
  // when the document's first script reads it.
  await page.reload()
  expect(await page.evaluate("classAtFirst")).toBe("dark")
  appearance.setTheme("light")
  await soon(() => page.evaluate("document.documentElement.className")).toBe("")
})

it("tells whether a dialog lies over the page, at first and after each change", async () => {
  // The reload comes after heard was emptied, so this time the first report counts.
  await page.reload()
  const steps = [
    `document.body.insertAdjacentHTML("beforeend", "<p><i role=dialog data-state=open>")`,
    `dialog = document.querySelector("i[role]"), dialog.title = "Other"`,
    `dialog.dataset.state = "closed"`,
    `dialog.dataset.state = "open"`,
    `dialog.parentNode.remove()`
  ]
  // The observer reports in a microtask after the step. The timer lets that pass before settle
  // asks its question.
  for (const step of steps) await page.evaluate(`${step}, new Promise(setTimeout).then(settle)`)
  // The first false comes from loading, although a popover with the dialog role is open. The five
  // steps add only four reports, as the new title changes nothing that is watched.
  expect(heard).toEqual([[false], [true], [false], [true], [false]])
})

// The patch covers x from 200 to just below 250 and y from 0 to just below 20. Its first point
// therefore holds the window still, and its right and lower edges do not.
it.each([
  { place: "the title", x: 100, y: 5, isDrag: true },
  { place: "the page below it", x: 100, y: 100, isDrag: false },
  { place: "a button in it", x: 45, y: 5, isDrag: false },
  { place: "the first point of a patch", x: 200, y: 0, isDrag: false },
  { place: "the right edge of a patch", x: 250, y: 0, isDrag: true },
  { place: "the lower edge of a patch", x: 200, y: 20, isDrag: true }
])("lets the user move the window by $place: $isDrag", async ({ x, y, isDrag }) => {
  // The patch lets pointers through, so the element found at its place is the header below it. The
  // last move has no button pressed and must end the drag without a report.
  await page.evaluate(`(() => {
    const target = document.elementFromPoint(${x}, ${y})
    const send = (type, screenX, buttons) => target.dispatchEvent(new PointerEvent(type, {
      clientX: ${x}, clientY: ${y}, screenX, screenY: 7, buttons, bubbles: true }))
    send("pointerdown", 500, 1)
    send("pointermove", 510, 1)
    send("pointermove", 520, 0)
    return settle()
  })()`)
  const reports = [
    ["start", { x: 500, y: 7 }],
    ["move", { x: 510, y: 7 }]
  ]
  expect(heard).toEqual(isDrag ? reports : [])
})

it("passes signals on without what they carry, until the page has heard enough", async () => {
  const signal = "desktopAPI.handlers.togglePerformanceMonitor"
  await page.evaluate(`signals = [], hear = (...args) => signals.push(args), ${signal}.on(hear)`)
  page.mainFrame?.post(CoreChannels.TOGGLE_PERFORMANCE_MONITOR, "data")
  // One empty list inside the outer one means one call without arguments, though the signal
  // carried data.
  expect(await page.evaluate("settle().then(() => signals)")).toEqual([[]])
  await page.evaluate(`${signal}.off(hear)`)
  page.mainFrame?.post(CoreChannels.TOGGLE_PERFORMANCE_MONITOR, "data")
  // Still a single call, as the second signal came after off.
  expect(await page.evaluate("settle().then(() => signals)")).toEqual([[]])
})

it.each([
  {
    answer: () => ({ type: "success", data: { transcript: "hello", segments: [] } }),
    result: { success: true, transcript: "hello", segments: [] }
  },
  {
    answer: () => ({ type: "error", error: { message: "Busy", status: 503, code: "overloaded" } }),
    result: { success: false, error: "Busy (503, overloaded)" }
  },
  {
    // An error thrown here rejects the page's question, and its bare message has to reach the
    // result.
    answer() {
      throw new Error("No microphone")
    },
    result: { success: false, error: "No microphone" }
  }
])("answers a request for a transcription with $result", async ({ answer, result }) => {
  const stop = shell.channels.handle(RecordingChannels.TRANSCRIBE_AUDIO, answer)
  page.mainFrame?.post(RecordingChannels.TRANSCRIBE_REQUEST, { clip: 1 })
  await soon(() => heard).toEqual([[result]])
  // The next case brings its own answer for the same channel.
  stop()
})
