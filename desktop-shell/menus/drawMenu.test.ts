/*
 * Checks how menu entries become the items that a page draws, and how accelerators are written on
 * Linux and macOS. Both parts compare returned values with expected ones, so no window or page
 * takes part.
 */
import { expect, it } from "vitest"
import type { MenuEntry } from "../interface/Menu.ts"
import { drawMenu } from "./drawMenu.ts"
import { englishTexts } from "./englishTexts.ts"
import { formatAccelerator } from "./formatAccelerator.ts"

const anAction = (label: string, more: object = {}): MenuEntry => ({
  type: "action",
  label,
  onClick: () => {},
  ...more
})

it("draws what is visible, with lines only between entries", () => {
  const line: MenuEntry = { type: "separator" }
  const { items, choices } = drawMenu(
    [
      anAction("Hidden", { isVisible: false }),
      line,
      { type: "submenu", label: "View", accessKey: "V", entries: [anAction("Zoom in")] },
      line,
      anAction("Hidden too", { isVisible: false }),
      line,
      { type: "checkbox", label: "On top", isChecked: true, isEnabled: false, onClick: () => {} },
      { type: "role", role: "close", accelerator: "Alt+F4" },
      line
    ],
    englishTexts
  )
  // None of the four separators survives at the top or the bottom, and the two around the second
  // hidden entry become one. Ids count only what can be chosen, in drawing order: "Zoom in" inside
  // the submenu takes 0, the submenu itself has none, and the checkbox goes on with 1.
  expect(items).toEqual([
    {
      type: "submenu",
      label: "View",
      accessKey: "V",
      isEnabled: true,
      items: [{ type: "choice", id: 0, label: "Zoom in", isEnabled: true }]
    },
    { type: "separator" },
    { type: "choice", id: 1, label: "On top", isEnabled: false, isChecked: true },
    { type: "choice", id: 2, label: "Close window", isEnabled: true, keys: "Alt F4" }
  ])
  // An id must lead back to its own entry, so this order has to match the ids above.
  expect(choices.map((entry) => entry.type)).toEqual(["action", "checkbox", "role"])
})

it.each([
  { accelerator: "Ctrl+Shift+N", linux: "Ctrl Shift N", darwin: "⌃⇧N" },
  { accelerator: "Shift+Command++", linux: "Shift Command +", darwin: "⇧⌘+" },
  { accelerator: "F11", linux: "F11", darwin: "F11" }
])("shows $accelerator as $linux or $darwin", ({ accelerator, linux, darwin }) => {
  expect(formatAccelerator(accelerator, "linux")).toBe(linux)
  expect(formatAccelerator(accelerator, "darwin")).toBe(darwin)
})
