import { posix, win32 } from "node:path"

/** A path that begins with a drive. */
export function isWindowsDiskPath(path: string): boolean {
  return /^[a-z]:/i.test(path)
}

/** The same with a root: "D:\Work", and not "D:Work", which depends on where somebody stands. */
export function isWindowsNativePath(path: string): boolean {
  return /^[a-z]:[\\/]/i.test(path)
}

/** The rules by which a path of the disk is read, whatever machine this is. */
export function rulesOf(diskPath: string): typeof posix {
  return isWindowsDiskPath(diskPath) ? win32 : posix
}

/** Names are compared as they are spelled: both paths have to come from the disk. */
export function isCanonicalPathAtOrUnder(filePath: string, folder: string): boolean {
  const path = comparable(filePath)
  const holder = comparable(folder)
  return path === holder || path.startsWith(`${holder}/`)
}

function comparable(path: string): string {
  const slashed =
    isWindowsDiskPath(path) || path.startsWith("\\\\") ? path.replaceAll("\\", "/") : path
  const spelled = isWindowsDiskPath(slashed)
    ? slashed.slice(0, 1).toUpperCase() + slashed.slice(1)
    : slashed
  return spelled.replace(/\/+$/, "")
}
