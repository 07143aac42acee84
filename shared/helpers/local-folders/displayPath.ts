import { showHiddenCharacters } from "../values/showHiddenCharacters.ts"

/** As far as a path may be long to be shown and kept as a chip. */
const LOCAL_FOLDER_DISPLAY_PATH_MAX_LENGTH = 1024

/** The folder as the user sees it, such as "~/Projects/site", may stand in a message. */
export function isLocalFolderDisplayPath(displayPath: string): boolean {
  return (
    isPathShaped(displayPath) &&
    displayPath.length <= LOCAL_FOLDER_DISPLAY_PATH_MAX_LENGTH &&
    !displayPath.includes("`") &&
    // A path must read as what it is.
    showHiddenCharacters(displayPath, "line") === displayPath
  )
}

function isPathShaped(path: string): boolean {
  if (path.startsWith("~\\")) return isWindowsVirtualPath(path.slice(2).replaceAll("\\", "/"))
  return path === "~" || path.startsWith("~/") || path.startsWith("/") || isWindowsNativePath(path)
}

/** Names joined by "/" that Windows accepts: none is empty, holds a reserved sign or ends in a dot. */
export function isWindowsVirtualPath(path: string): boolean {
  return path.split("/").every((name) => /^[^<>:"|?*\\]*[^<>:"|?*\\. ]$/.test(name))
}

/** A path on a drive or of a network share. */
export function isWindowsNativePath(path: string): boolean {
  return /^[a-z]:[\\/]/i.test(path) || /^\\\\[^\\/?.]+\\[^\\/]+/.test(path)
}

/** The folder's own name, or the whole path where it has none. */
export function getLocalFolderMentionLabel(displayPath: string): string {
  const separator = displayPath.startsWith("/") || displayPath.startsWith("~/") ? /\/+/ : /[\\/]+/
  return displayPath.split(separator).findLast((name) => name !== "") ?? displayPath
}
