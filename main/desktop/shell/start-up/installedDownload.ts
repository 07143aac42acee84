import { existsSync } from "node:fs"

/** How the app came onto this machine; null when it runs from its sources. */
export type InstalledDownload = "linux-appimage" | "linux-deb"

export function installedDownload({
  env,
  execPath
}: Pick<NodeJS.Process, "env" | "execPath"> = process): InstalledDownload | null {
  const { APPIMAGE: image, APPDIR: mount } = env
  // A terminal or an editor that is an AppImage itself hands its own on to all that it starts.
  if (image && mount && execPath.startsWith(`${mount}/`) && existsSync(image)) {
    return "linux-appimage"
  }
  // Sources may lie there too, and run on Node.
  return /^\/opt\/.*\/(?!node$)[^/]+$/.test(execPath) ? "linux-deb" : null
}
