/*
 * Lists the folders in which Windows, macOS and other systems keep fonts, shared ones before the
 * user's own, without looking whether they exist.
 */
import { homedir } from "node:os"
import { join } from "node:path"
import { xdgFolder } from "#desktop-shell"

export function systemFontFolders(): readonly string[] {
  const { platform, env } = process
  const homeDir = homedir()
  if (platform === "win32") {
    const local = env["LOCALAPPDATA"] ?? join(homeDir, "AppData", "Local")
    return [
      join(env["WINDIR"] ?? "C:\\Windows", "Fonts"),
      join(local, "Microsoft", "Windows", "Fonts")
    ]
  }
  if (platform === "darwin") {
    return ["/System/Library/Fonts", "/Library/Fonts", join(homeDir, "Library", "Fonts")]
  }
  // An empty variable counts as unset, hence || and not ??. "/a::/b" gives "/a" and "/b".
  const shared = (env["XDG_DATA_DIRS"] || "/usr/local/share:/usr/share").split(":").filter(Boolean)
  const own = xdgFolder("XDG_DATA_HOME", ".local/share", { env, homeDir })
  return [...[...shared, own].map((folder) => join(folder, "fonts")), join(homeDir, ".fonts")]
}
