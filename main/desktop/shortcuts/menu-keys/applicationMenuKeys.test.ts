/*
 * Checks the menu keys at two levels: the filter alone, fed with one input after another, and the
 * filter bound to a fake window whose page emits the events.
 */
import { expect, it } from "vitest"
import type { AppWindow, KeyInput } from "#desktop-shell"
import { fakeWindow } from "../../shell/fixtures/fakeDesktop.ts"
import { applicationMenuKeys } from "./applicationMenuKeys.ts"

/** "+ctrl Alt" is Alt that goes down while Ctrl is held. */
function toInput(text: string): KeyInput {
  // "+ Alt" splits into "+" and "Alt", a keydown with no modifier flag set.
  const [held = "", key = ""] = text.split(" ")
  const has = (modifier: string) => held.includes(modifier)
  return {
    type: held.startsWith("-") ? "keyup" : "keydown",
    key,
    code: "",
    meta: has("meta"),
    ctrl: has("ctrl"),
    alt: has("alt"),
    shift: has("shift"),
    isRepeat: false
  }
}

it.each([
  { keys: ["+ Alt", "- Alt"], opens: true },
  { keys: ["+ Alt", "+ Alt", "- Alt"], opens: true },
  { keys: ["+ Alt", "+alt f", "-alt f", "- Alt"], opens: false },
  { keys: ["+ctrl Alt", "- Alt"], opens: false },
  { keys: ["- Alt"], opens: false },
  { keys: ["+ F10"], opens: true },
  { keys: ["+shift F10"], opens: false },
  { keys: ["+ Alt", "- Alt"], isIgnored: true, opens: false }
])("$keys opens the menu: $opens", ({ keys, isIgnored = false, opens }) => {
  const { createApplicationMenuKeyFilter } = applicationMenuKeys({
    menuKeysIgnored: () => isIgnored,
    popupApplicationMenu: () => {}
  })
  // A filter remembers whether Alt went down alone, so each row gets a new one. In the third row f
  // clears that memory, and the last "- Alt" opens nothing.
  const filter = createApplicationMenuKeyFilter()
  expect(keys.map((key) => filter.isMenuKey(toInput(key))).includes(true)).toBe(opens)
})

it("opens no menu after Alt has moved the window", () => {
  let opened = 0
  const { bindApplicationMenuKeys } = applicationMenuKeys({
    menuKeysIgnored: () => false,
    popupApplicationMenu: () => (opened += 1)
  })
  const window = fakeWindow()
  bindApplicationMenuKeys(window as unknown as AppWindow)
  const press = (keys: string): void => {
    // Both events are needed, in this order: the first marks a keydown as taken, the second clears
    // the mark and opens the menu if the key asks for it.
    window.page.emit("before-input-event", toInput(keys))
    window.page.emit("unhandled-input-event", toInput(keys))
  }
  press("+ Alt")
  window.moveTo({ x: 50 })
  press("- Alt")
  expect(opened).toBe(0)
  // The move cancels only the Alt that was held then; a fresh press opens the menu once.
  press("+ Alt")
  press("- Alt")
  expect(opened).toBe(1)
})
