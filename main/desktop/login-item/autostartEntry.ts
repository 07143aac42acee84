import { escapeDesktopEntryString, formatDesktopEntryExecTarget } from "#desktop-shell"

export interface AutostartEntry {
  readonly productName: string
  readonly launchPath: string
  readonly args: readonly string[]
}

/** What a Linux desktop reads when its user logs in. It skips the entry once the launch path is gone. */
export function renderAutostartEntry({ productName, launchPath, args }: AutostartEntry): string {
  return [
    "[Desktop Entry]",
    "Type=Application",
    `Name=${escapeDesktopEntryString(productName)}`,
    `TryExec=${escapeDesktopEntryString(launchPath)}`,
    `Exec=${[launchPath, ...args].map(formatDesktopEntryExecTarget).join(" ")}`,
    "Terminal=false",
    "X-GNOME-Autostart-enabled=true",
    ""
  ].join("\n")
}

/** Desktops switch an entry off in one of two ways, or remove its file. */
export function readAutostartEnabled(text: string): boolean {
  return (
    readKey(text, "Exec") !== undefined &&
    readKey(text, "Hidden") !== "true" &&
    readKey(text, "X-GNOME-Autostart-enabled") !== "false"
  )
}

/** Whether both start the same, whatever else they say. */
export function hasSameCommand(text: string, other: string): boolean {
  return readKey(text, "Exec") === readKey(other, "Exec")
}

/** Of the entry itself: groups for its actions may follow. */
function readKey(text: string, key: string): string | undefined {
  const [, entry = ""] = text.split(/^\[Desktop Entry\][^\S\n]*$/m)
  for (const line of entry.split("\n")) {
    if (line.startsWith("[")) return undefined
    const equals = line.indexOf("=")
    if (equals > 0 && line.slice(0, equals).trim() === key) return line.slice(equals + 1).trim()
  }
  return undefined
}
