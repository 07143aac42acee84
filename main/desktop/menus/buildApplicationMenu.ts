/*
 * Assembles the application menu as plain data from what other modules contribute. Each top-level
 * menu is a list of sections, which topLevel joins into entries and labels with a translated text
 * and its access key. Labels, keys and enabled states are settled during the build, while clicks
 * call back into the contributions. Nothing is kept between calls, so a change of language, keys
 * or sign-in shows only in a menu that is built again.
 */
import type { MenuEntry, MenuRole } from "#desktop-shell"
import { appCommands, type SivoKeybinding } from "#shared/desktop/keybindings/index.ts"
import { translate, type MessageKey } from "../../base/texts/index.ts"
import type { HelpLinks } from "./helpLinks.ts"
import { joinSections } from "./joinSections.ts"
import type { WindowCommand, WindowCommands } from "./windowCommands.ts"

/**
 * Values and getAccelerator are read while the menu is built; the window commands,
 * runRendererCommand and openLink are called on a click.
 */
export interface MenuContributions {
  /** Whoever is not has no pages to go to yet. */
  readonly isSignedIn: boolean
  /** The keys that the user presses for a command. */
  readonly getAccelerator: (command: SivoKeybinding) => string | undefined
  readonly fileItems: readonly MenuEntry[]
  readonly dictationItems: readonly MenuEntry[]
  readonly settingsItem: MenuEntry
  /** Where the user may go. */
  readonly viewItems: readonly MenuEntry[]
  readonly windowCommands: WindowCommands
  readonly runRendererCommand: (command: SivoKeybinding) => void
  readonly links: HelpLinks
  readonly openLink: (address: string) => void
  readonly troubleshootMenu: MenuEntry
  readonly updateItems: readonly MenuEntry[]
  /** For those who try out versions; most people have none. */
  readonly debugSubmenus: readonly MenuEntry[]
  readonly aboutItem: MenuEntry
}

/** The menu as it is at this moment. It opens as a popup: no system draws a menu bar for the app. */
export function buildApplicationMenu(contributions: MenuContributions): readonly MenuEntry[] {
  const { fileItems, dictationItems, settingsItem, viewItems, aboutItem } = contributions
  const { troubleshootMenu, updateItems, debugSubmenus } = contributions
  const { isSignedIn, getAccelerator, windowCommands, runRendererCommand } = contributions
  // One name finds both the key, in appCommands, and the action, in windowCommands, so a command
  // needs an entry under the same name in both.
  const windowItem = (name: WindowCommand, label: MessageKey): MenuEntry => ({
    type: "action",
    label: translate(label),
    accelerator: getAccelerator(appCommands[name]),
    // A click can come without a window, and then does nothing.
    onClick: (window, view) => window && windowCommands[name](window, view)
  })
  // For commands that the page carries out. They stay visible but disabled until the user is
  // signed in, as "(Find in page)" shows in the test's outline.
  const pageItem = (command: SivoKeybinding, label: MessageKey): MenuEntry => ({
    type: "action",
    label: translate(label),
    accelerator: getAccelerator(command),
    isEnabled: isSignedIn,
    onClick: () => runRendererCommand(command)
  })
  // Sections may be empty, as the view items are before there is anywhere to go. The debug menu is
  // left out altogether when it has no submenus, because it would otherwise open on nothing; when
  // present, it gives each submenu a section of its own.
  return [
    topLevel("menu.file.label", [
      fileItems,
      dictationItems,
      [settingsItem],
      [role("quit", "menu.file.exit")]
    ]),
    topLevel("menu.edit.label", [
      [role("undo", "menu.edit.undo"), role("redo", "menu.edit.redo")],
      [
        role("cut", "menu.edit.cut"),
        role("copy", "menu.edit.copy"),
        role("paste", "menu.edit.paste"),
        role("selectAll", "menu.edit.selectAll")
      ],
      [pageItem(appCommands.findInPage, "Keybindings.find_in_page")]
    ]),
    topLevel("menu.view.label", [
      viewItems,
      [
        windowItem("increaseFontSize", "Keybindings.increase_font_size"),
        windowItem("decreaseFontSize", "Keybindings.decrease_font_size"),
        windowItem("resetFontSize", "Keybindings.reset_font_size")
      ],
      [
        windowItem("reload", "Keybindings.reload"),
        windowItem("forceReload", "Keybindings.force_reload")
      ]
    ]),
    ...(debugSubmenus.length > 0
      ? [
          topLevel(
            "menu.debug.label",
            debugSubmenus.map((submenu) => [submenu])
          )
        ]
      : []),
    topLevel("menu.help.label", [
      [
        pageItem(appCommands.keyboardShortcuts, "menu.help.keyboardShortcuts"),
        ...linkItems(contributions)
      ],
      [troubleshootMenu],
      updateItems,
      [aboutItem]
    ])
  ]
}

/**
 * Carries no onClick: the role alone says what the entry does.
 */
const role = (name: MenuRole, label: MessageKey): MenuEntry => ({
  type: "role",
  role: name,
  label: translate(label)
})

function topLevel(label: MessageKey, sections: readonly (readonly MenuEntry[])[]): MenuEntry {
  return withAccessKey(translate(label), joinSections(sections))
}

/** The text names the letter that opens the menu, by "&" before it. */
function withAccessKey(text: string, entries: readonly MenuEntry[]): MenuEntry {
  // "Vie&w" splits into "Vie" and "w", which gives the label "View" and the access key "w". A text
  // without "&" keeps its label and gets an empty access key. It may hold one "&" at most, since
  // anything after a second is dropped.
  const [before = "", after = ""] = text.split("&")
  return { type: "submenu", label: before + after, accessKey: after.charAt(0), entries }
}

function linkItems({ links, openLink }: MenuContributions): readonly MenuEntry[] {
  // Gives a list of one entry or none, so that the result can be spread. A null address leaves no
  // entry behind, not even a disabled one.
  const item = (label: MessageKey, address: string | null): readonly MenuEntry[] =>
    address ? [{ type: "action", label: translate(label), onClick: () => openLink(address) }] : []
  return [
    ...item("menu.help.helpCenter", links.helpCenter),
    ...item("menu.help.termsAndConditions", links.terms)
  ]
}
