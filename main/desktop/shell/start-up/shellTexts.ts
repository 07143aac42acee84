/*
 * Supplies the translated words for the shell's menus and its folder dialog. Both exports are
 * functions, so each call translates anew, and an object built earlier keeps its old language. The
 * English key names serve as the list of keys that have a translation.
 */
import type { FolderTexts, MenuTexts } from "#desktop-shell"
import keybindingTexts from "#shared/desktop/keybindings/en.json" with { type: "json" }
import { translate } from "../../../base/texts/index.ts"

/** What the shell says by itself, in the language of this moment. */
export const menuTexts = (): MenuTexts => ({
  undo: translate("fieldMenu.undo"),
  redo: translate("fieldMenu.redo"),
  cut: translate("fieldMenu.cut"),
  copy: translate("fieldMenu.copy"),
  paste: translate("fieldMenu.paste"),
  pasteAndMatchStyle: translate("fieldMenu.pasteAndMatchStyle"),
  delete: translate("fieldMenu.delete"),
  selectAll: translate("fieldMenu.selectAll"),
  copyLink: translate("fieldMenu.copyLink"),
  reload: translate("fieldMenu.reload"),
  forceReload: translate("fieldMenu.forceReload"),
  toggleDevTools: translate("fieldMenu.toggleDevTools"),
  togglefullscreen: translate("fieldMenu.togglefullscreen"),
  minimize: translate("fieldMenu.minimize"),
  close: translate("fieldMenu.close"),
  quit: translate("fieldMenu.quit"),
  about: translate("fieldMenu.about"),
  // Runs of three or more letters are looked up, so in "Ctrl+K" the K is left alone, while Ctrl is
  // translated if the list has it. An unlisted word stays as it is.
  nameKeys: (keys) =>
    keys.replaceAll(/[A-Za-z]{3,}/g, (key) => (isNamed(key) ? translate(`KeyNames.${key}`) : key))
})

/**
 * Own properties alone count, so that an inherited name such as "constructor" is no key. The type
 * guard lets the caller build a text key that translate accepts.
 */
const isNamed = (key: string): key is keyof typeof keybindingTexts.KeyNames =>
  Object.hasOwn(keybindingTexts.KeyNames, key)

export const folderTexts = (): FolderTexts => ({
  choose: translate("folderDialog.choose"),
  cancel: translate("folderDialog.cancel"),
  newFolder: translate("folderDialog.newFolder"),
  create: translate("folderDialog.create"),
  parentFolder: translate("folderDialog.parentFolder"),
  cannotOpen: translate("folderDialog.cannotOpen"),
  cannotCreate: translate("folderDialog.cannotCreate")
})
