import { escapeDesktopEntryString, formatDesktopEntryExecTarget } from "#desktop-shell"

export interface AppEntry {
  readonly productName: string
  readonly icon: string
  readonly command: readonly string[]
  readonly schemes: readonly string[]
  /** Whether the user finds the app in the desktop's menu. */
  readonly isInMenu: boolean
}

/** What the desktop reads of the app: how to start it, also for its links, and how it looks. */
export function renderAppEntry({
  productName,
  icon,
  command,
  schemes,
  isInMenu
}: AppEntry): string {
  return toText([
    "[Desktop Entry]",
    "Type=Application",
    `Name=${escapeDesktopEntryString(productName)}`,
    `Icon=${escapeDesktopEntryString(icon)}`,
    `TryExec=${escapeDesktopEntryString(command[0] ?? "")}`,
    `Exec=${command.map(formatDesktopEntryExecTarget).join(" ")} %U`,
    "Terminal=false",
    // The browser gives its windows this class.
    `StartupWMClass=${escapeDesktopEntryString(productName)}`,
    `MimeType=${schemes.map((scheme) => `x-scheme-handler/${scheme};`).join("")}`,
    ...(isInMenu ? ["Categories=Office;"] : ["NoDisplay=true"])
  ])
}

export interface PortalEntry {
  readonly productName: string
  readonly icon: string
  readonly launchPath: string
}

/**
 * Names the app to the desktop when it asks for shortcuts. It has no window class, so that docks take
 * the other entry for the app's windows.
 */
export function renderPortalEntry({ productName, icon, launchPath }: PortalEntry): string {
  return toText([
    "[Desktop Entry]",
    "Type=Application",
    `Name=${escapeDesktopEntryString(productName)}`,
    `Icon=${icon}`,
    `TryExec=${escapeDesktopEntryString(launchPath)}`,
    `Exec=${formatDesktopEntryExecTarget(launchPath)} %U`,
    "Terminal=false",
    "NoDisplay=true"
  ])
}

const toText = (lines: readonly string[]): string => lines.map((line) => `${line}\n`).join("")
