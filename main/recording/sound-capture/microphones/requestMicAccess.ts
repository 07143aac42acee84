import type { App } from "#desktop-shell"

/** Whether the system lets the app use a microphone. macOS may ask the user first. */
export async function requestMicAccess(
  { privacy }: Pick<App, "privacy">,
  platform: NodeJS.Platform = process.platform
): Promise<boolean> {
  if (platform === "win32") {
    return !["denied", "restricted"].includes(privacy.mediaAccess("microphone"))
  }
  if (platform !== "darwin") return true
  try {
    return (await privacy.request("microphone")) === "granted"
  } catch {
    return false
  }
}
