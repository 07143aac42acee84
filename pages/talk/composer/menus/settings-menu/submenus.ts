import { isSettingHidden, type Setting } from "../../settings/ChatInputSettings.ts"

const submenus = [
  "tools",
  "agents",
  "connectors",
  "skills",
  "knowledge",
  "projects",
  "libraries",
  "workflows",
  "folders"
] as const

/** A list that opens beside the composer's settings menu. */
export type Submenu = (typeof submenus)[number]

export const getSubmenuTitle = <Name extends Submenu>(submenu: Name) =>
  `settings_menu.${submenu}` as const

/** What a composer's menu holds, in its order. Attaching files needs no list of its own. */
const menuSettings = [...submenus, "fileUpload"] as const

export type MenuSettings = Readonly<Partial<Record<(typeof menuSettings)[number], Setting>>>

const isShown = (settings: MenuSettings, name: keyof MenuSettings): boolean => {
  const setting = settings[name]
  return setting !== undefined && !isSettingHidden(setting)
}

export const getVisibleSubmenus = (settings: MenuSettings): readonly Submenu[] =>
  submenus.filter((submenu) => isShown(settings, submenu))

/** A menu with nothing else in it opens right there. */
export function getOnlyVisibleMenuSubmenu(settings: MenuSettings): Submenu | null {
  const [only, ...others] = menuSettings.filter((name) => isShown(settings, name))
  return only === undefined || only === "fileUpload" || others.length > 0 ? null : only
}
