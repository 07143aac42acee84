/*
 * Opens menus in the page of a test window, works them with mouse and keys, and looks for the
 * effect in the fields, the copied texts, the callbacks and the page's own log of events. All
 * tests share one shell and one window, so a test that changes the text direction, a key handler
 * or the document puts it back for those after it.
 */
import { afterAll, beforeAll, beforeEach, expect, it, vi } from "vitest"
import { inputOf } from "../fixtures/inputOf.ts"
import { appOrigin, startTestShell } from "../fixtures/startTestShell.ts"
import type { MenuEntry } from "../interface/Menu.ts"

/**
 * The log takes trusted events in the capture phase, before the fields get them. Events other than
 * keys have no key at all and pass the comparison; a keydown with an empty key is left out.
 */
const html = `
  <style>body { margin: 0 } input, a { position: absolute; left: 0; width: 300px; height: 20px }</style>
  <input id="first" value="some words" style="top: 0">
  <input id="second" style="top: 200px">
  <a href="https://example.org/page" style="top: 300px">A link</a>
  <script>
    const seen = []
    for (const type of ["pointerdown", "click", "keydown", "focusin", "focusout", "blur"]) {
      addEventListener(type, (event) => event.isTrusted && event.key !== "" && seen.push(type), true)
    }
  </script>`
const shell = startTestShell(html)
const window = shell.openWindow()
const { key, move, press } = inputOf(() => window.page.target?.session)

const isOpen = () => window.page.evaluate(`document.querySelector(":popover-open") !== null`)
const eventually = (check: () => unknown) => vi.waitFor(check, { timeout: 20_000 })
const opened = () => eventually(async () => expect(await isOpen()).toBe(true))
const valueOf = (id: string) => window.page.evaluate(`${id}.value`)

beforeAll(() => window.page.load(`${appOrigin}/`))
// The log is emptied last, so that focus events from the selecting do not count.
beforeEach(() => window.page.evaluate(`first.select(); seen.length = 0`))
afterAll(() => shell.close())

it("copies from one field and pastes into another with the menu of text fields", async () => {
  await press(50, 10, "right")
  await opened()
  // The open menu has taken neither the focus nor the selection from the field, so copying still
  // finds its text.
  expect(await window.page.evaluate(`document.activeElement.id + getSelection()`)).toBe(
    "firstsome words"
  )
  await key("ArrowDown")
  await key("ArrowDown")
  await key("Enter")
  await press(50, 210, "right")
  await opened()
  // The letter goes to the entry for pasting, and Enter runs it.
  await key("p")
  await key("Enter")
  await eventually(async () => expect(await valueOf("second")).toBe("some words"))
})

it("copies the address of a link", async () => {
  await press(10, 310, "right")
  await opened()
  // The link was pressed at 10, 310 and the menu opens there, so a point 15 pixels further down
  // lies on its entry.
  await move(60, 325)
  await press(60, 326)
  await eventually(() => expect(shell.copied).toEqual(["https://example.org/page"]))
})

it("runs the entry chosen by key, and the page notices nothing", async () => {
  const onClick = vi.fn()
  const entries: MenuEntry[] = [
    { type: "role", role: "copy" },
    {
      type: "submenu",
      label: "View",
      accessKey: "V",
      entries: [
        { type: "action", label: "Off", isEnabled: false, onClick: () => {} },
        { type: "checkbox", label: "Sidebar", onClick }
      ]
    }
  ]
  await key("Shift")
  // The page has logged the Shift key, which was pressed before the menu opened.
  await window.page.evaluate(`seen.length = 0`)
  // The promise settles when the menu closes, so it is kept and awaited only after the keys that
  // close it.
  const closed = shell.desktop.menus.popup(window, entries, { x: 700, y: 500 })
  await opened()
  // The access key opens the submenu, and Enter runs Sidebar, since the entry above it is
  // disabled.
  await key("v")
  await key("Enter")
  await closed
  expect(onClick).toHaveBeenCalledExactlyOnceWith(window, null)
  // The focus is where it was, and neither the keys for the menu nor a change of focus reached the
  // page.
  expect(await window.page.evaluate(`[document.activeElement.id, ...seen]`)).toEqual(["first"])
})

it.each([
  { where: "for an editor that keeps its own steps", isUnpressed: false, pressed: ["z"] },
  { where: "but not where it means something else", isUnpressed: true, pressed: [""] }
])("presses the key of an entry, $where", async ({ isUnpressed, pressed }) => {
  // A value set by script is no step to undo, but the inserted text is one. So undoing leads from
  // "typed" back to "others".
  await window.page.evaluate(`pressed = []
    first.toggleAttribute("data-desktop-shell-unpressed", ${isUnpressed})
    first.value = "others"
    first.select()
    document.execCommand("insertText", false, "typed")
    first.onkeydown = ({ key }) => pressed.push(key)`)
  const closed = shell.desktop.menus.popup(window, [{ type: "role", role: "undo" }])
  await opened()
  await key("ArrowDown")
  await key("Enter")
  await closed
  await eventually(async () => expect(await valueOf("first")).toBe("others"))
  // The arrow and Enter stay with the menu. The field sees the key of undo, or, with the
  // attribute, a keydown whose key is empty.
  expect(await window.page.evaluate(`pressed`)).toEqual(pressed)
  await window.page.evaluate(`first.onkeydown = null`)
})

it("opens at the side where lines begin", async () => {
  await window.page.evaluate(`document.documentElement.dir = "rtl"`)
  // Here x counts from the right edge: the menu begins 8 pixels from it and 40 from the top, so
  // the point 20 pixels from that edge and 50 down lies on it.
  const closed = shell.desktop.menus.popup(window, [{ type: "role", role: "cut" }], { x: 8, y: 40 })
  await opened()
  // Nothing else lies there.
  const hit = `document.elementFromPoint(innerWidth - 20, 50).matches(":popover-open")`
  expect(await window.page.evaluate(hit)).toBe(true)
  await key("Escape")
  await closed
  await window.page.evaluate(`document.documentElement.dir = "ltr"`)
})

it("opens no menu in a page that has taken itself apart", async () => {
  await window.page.load(`${appOrigin}/broken`)
  await window.page.evaluate(`document.documentElement.remove()`)
  // With no element left to hold a menu, the promise still has to settle, or whoever awaits it
  // would hang.
  await shell.desktop.menus.popup(window, [{ type: "role", role: "cut" }])
  await window.page.load(`${appOrigin}/`)
})

it.each([
  { how: "Escape", close: () => key("Escape") },
  { how: "a press beside it", close: () => press(50, 210) },
  { how: "another document", close: () => window.page.load(`${appOrigin}/other`) }
])("closes with $how", async ({ close }) => {
  const closed = shell.desktop.menus.popup(window, [{ type: "role", role: "cut" }], {
    x: 400,
    y: 100
  })
  await opened()
  // The press at 50, 210 hits the second field, yet it only closes the menu: the log stays empty.
  await close()
  await closed
  expect(await isOpen()).toBe(false)
  // After a load, this field and the log belong to the new document, which starts with the same
  // text and no events.
  expect(await valueOf("first")).toBe("some words")
  expect(await window.page.evaluate(`seen`)).toEqual([])
})
