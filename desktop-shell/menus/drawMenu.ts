/*
 * Turns menu entries into data that can go to a page as JSON, while the entries with their
 * handlers stay on this side. Hidden entries and needless separators are dropped first, then the
 * rest is drawn, submenus by recursion. All levels share one list of choices, so the number that
 * comes back from the page finds its entry however deep it was nested. The default keys of the
 * editing roles live here too, and `runRole.ts` builds its key presses from them.
 */
import type { MenuItem } from "../in-page/menu/MenuItem.ts"
import type { MenuEntry, MenuRole, MenuTexts } from "../interface/Menu.ts"
import { formatAccelerator } from "./formatAccelerator.ts"

export type ChosenEntry = Exclude<MenuEntry, { readonly type: "separator" | "submenu" }>

/** The entries as their page draws them; an item's number is its place in `choices`. */
export interface DrawnMenu {
  readonly items: readonly MenuItem[]
  readonly choices: readonly ChosenEntry[]
}

export function drawMenu(entries: readonly MenuEntry[], texts: MenuTexts): DrawnMenu {
  const choices: ChosenEntry[] = []
  const { nameKeys = (keys: string) => keys } = texts
  const draw = (entry: MenuEntry): MenuItem => {
    if (entry.type === "separator") return entry
    const isEnabled = entry.isEnabled ?? true
    if (entry.type === "submenu") {
      const { type, label, accessKey, entries } = entry
      return { type, label, isEnabled, items: drawAll(entries), ...(accessKey && { accessKey }) }
    }
    const accelerator = entry.accelerator ?? (entry.type === "role" && roleKeys[entry.role])
    // `push` returns the new length, so the id is the entry's index: the first entry gets 1 - 1 =
    // 0. Absent keys are left out altogether.
    return {
      type: "choice",
      id: choices.push(entry) - 1,
      label: entry.type === "role" ? (entry.label ?? texts[entry.role]) : entry.label,
      isEnabled,
      ...(entry.type === "checkbox" && { isChecked: entry.isChecked ?? false }),
      ...(accelerator && { keys: nameKeys(formatAccelerator(accelerator)) })
    }
  }
  const drawAll = (entries: readonly MenuEntry[]) => shownOf(entries).map(draw)
  return { items: drawAll(entries), choices }
}

const mod = process.platform === "darwin" ? "Command" : "Ctrl"

/** The browser itself has these keys. */
export const roleKeys: Partial<Record<MenuRole, string>> = {
  undo: `${mod}+Z`,
  redo: `${mod}+Shift+Z`,
  cut: `${mod}+X`,
  copy: `${mod}+C`,
  paste: `${mod}+V`,
  pasteAndMatchStyle: `${mod}+Shift+V`,
  selectAll: `${mod}+A`
}

/** Lines that separate nothing, since what was beside them is hidden, go too. */
function shownOf(entries: readonly MenuEntry[]): readonly MenuEntry[] {
  const visible = entries.filter((entry) => entry.type === "separator" || (entry.isVisible ?? true))
  const first = visible.findIndex((entry) => entry.type !== "separator")
  // For line, View, line, line, On top, `first` is 1: index 0 is not beyond it, index 2 has a line
  // next, and only index 3 stays. A last line has no `next` and goes.
  return visible.filter((entry, index) => {
    const next = visible[index + 1]
    return entry.type !== "separator" || (index > first && next && next.type !== "separator")
  })
}
