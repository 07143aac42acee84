import { connectBridge } from "./connectBridge.ts"
import { guardClosing } from "./guardClosing.ts"
import { hearOfGuests, tellOfInput } from "./guestInput.ts"
import { PopupMenus } from "./menu/PopupMenus.ts"
import { watchContextMenus } from "./menu/watchContextMenus.ts"
import { hasBridge, isGuest, type Report, type ShellWorld } from "./messages.ts"
import { insertStyleSheet, removeStyleSheet } from "./styleSheets.ts"
import { pickFiles } from "./views/pickFiles.ts"
import { ViewScreens } from "./views/ViewScreens.ts"
import { watchInput } from "./watchInput.ts"
import { watchMoves } from "./watchMoves.ts"
import { watchSystem } from "./watchSystem.ts"

/** The protocol's binding: this world has it, the page's world has not. */
declare const desktopShellReport: (json: string) => void

/** Keys are for a program there, and menus press none. */
const unpressed = "data-desktop-shell-unpressed"

const report = (message: Report) => desktopShellReport(JSON.stringify(message))

/** Runs first in every document, in a world of its own that the page's scripts cannot reach. */
export default function start(domain: string, secret: string): void {
  // Before everybody else: what is meant for an open menu is nobody else's.
  const menus = new PopupMenus()
  const views = new ViewScreens(report)
  if (hasBridge(domain)) {
    connectBridge(
      (token) => report({ type: "hello", token }),
      (picture) => views.show(picture)
    )
    hearOfGuests(secret)
    watchSystem(report)
  }
  watchInput(report)
  if (isGuest(domain)) tellOfInput(secret)
  if (window.top === window) watchMoves(() => report({ type: "look" }))
  watchContextMenus((target) => report({ type: "context-menu", target }))
  const shellWorld: ShellWorld = {
    openMenu: async (request) => {
      const item = await menus.open(request)
      if (item === null) return null
      const isUnpressed = document.activeElement?.closest(`[${unpressed}]`) != null
      return { item, view: views.findFocused(), isUnpressed }
    },
    // Frames inside a page end without a question.
    leave: window.top === window ? guardClosing() : () => {},
    insertStyleSheet,
    removeStyleSheet,
    placeView: (view, place) => {
      views.place(view, place)
      return devicePixelRatio
    },
    clearView: (view) => views.clear(view),
    focusView: (view) => views.focus(view),
    setViewCursor: (view, cursor) => views.setCursor(view, cursor),
    moveViewField: (view, x, y) => views.moveField(view, x, y),
    openPicker: (view, request) => views.openPicker(view, request),
    pickFiles
  }
  Object.assign(globalThis, { shellWorld })
}
