import type { ContextTarget } from "../in-page/menu/watchContextMenus.ts"
import type { MenuChoice } from "../in-page/messages.ts"
import type { AppWindow } from "../interface/AppWindow.ts"
import type { Point } from "../interface/geometry.ts"
import type { MenuEntry, MenuRole, Menus, MenuTexts } from "../interface/Menu.ts"
import { ignore } from "../pages/PageTargets.ts"
import type { ShellFrame } from "../pages/ShellFrame.ts"
import { ShellWindow } from "../windows/ShellWindow.ts"
import { drawMenu } from "./drawMenu.ts"
import { runRole, type AppRoles } from "./runRole.ts"
import { textMenu } from "./textMenu.ts"

export interface MenuSettings extends AppRoles {
  /** The app's own style sheet, see look.css. */
  readonly style: string
  /** Asked for each menu, since the language may change. */
  readonly texts: () => MenuTexts
  readonly copy: (text: string) => void
}

/** Menus are drawn by the page that they belong to; what is chosen there happens here. */
export class ShellMenus implements Menus {
  #settings: MenuSettings

  constructor(settings: MenuSettings) {
    this.#settings = settings
  }

  async popup(window: AppWindow, entries: readonly MenuEntry[], place?: Point): Promise<void> {
    if (!(window instanceof ShellWindow) || !window.page.mainFrame) return
    await this.#open(window, window.page.mainFrame, entries, place)
  }

  /** The menu of a text or link for which the page has none of its own. */
  async popupTextMenu(
    window: ShellWindow,
    frame: ShellFrame,
    target: ContextTarget
  ): Promise<void> {
    const { texts, copy } = this.#settings
    await this.#open(window, frame, textMenu(target, texts(), copy))
  }

  /** The same for a view over the window's page, which draws it. `edit` does in the view what it says. */
  async popupViewMenu(
    window: ShellWindow,
    target: ContextTarget,
    edit: (role: MenuRole) => void
  ): Promise<void> {
    const { texts, copy } = this.#settings
    const entries = textMenu(target, texts(), copy)
    const { mainFrame } = window.page
    if (mainFrame) await this.#open(window, mainFrame, entries, undefined, edit)
  }

  async #open(
    window: ShellWindow,
    frame: ShellFrame,
    entries: readonly MenuEntry[],
    place?: Point,
    edit?: (role: MenuRole) => void
  ): Promise<void> {
    const { style, texts } = this.#settings
    const { items, choices } = drawMenu(entries, texts())
    if (items.length === 0) return
    const request = JSON.stringify({ items, place, style })
    // A page that closes or moves on takes its menu along, and one without a body shows none.
    const opened = frame.evaluateInShellWorld(`shellWorld.openMenu(${request})`)
    const choice = (await opened.catch(ignore)) as MenuChoice | null | undefined
    if (!choice) return
    const entry = choices[choice.item]
    const view = window.views.get(choice.view ?? -1) ?? null
    if (entry?.type !== "role") entry?.onClick(window, view)
    else if (edit) edit(entry.role)
    else runRole(entry.role, window, { ...choice, view }, this.#settings)
  }
}
