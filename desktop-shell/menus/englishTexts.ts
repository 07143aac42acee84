/*
 * English labels for the menu roles and for copying a link. `drawMenu` looks them up by role when
 * an entry brings no label itself.
 */
import type { MenuTexts } from "../interface/Menu.ts"

export const englishTexts: MenuTexts = {
  undo: "Undo",
  redo: "Redo",
  cut: "Cut",
  copy: "Copy",
  paste: "Paste",
  pasteAndMatchStyle: "Paste without formatting",
  delete: "Delete",
  selectAll: "Select all",
  copyLink: "Copy link",
  reload: "Reload",
  forceReload: "Reload without cache",
  toggleDevTools: "Developer tools",
  togglefullscreen: "Full screen",
  minimize: "Minimize",
  close: "Close window",
  quit: "Quit",
  about: "About"
}
