/*
 * Translates between three spellings of one place: the mount path, the folder path that is left
 * once LOCAL_MOUNT_PATH is cut off, and the path on the disk. Behind the mount stands either one
 * folder, given as a string, or a list of drives, whose letter is then the first name below the
 * mount. The ways to the disk all lead through toDiskPath, which lets checkMountPath throw EINVAL
 * before any name is joined to the root. Null means that a path has no counterpart on the other
 * side. All of this works on text and doesn't ask whether anything exists.
 */
import { posix, win32 } from "node:path"
import { LOCAL_MOUNT_PATH, type MountedRoot } from "#shared/desktop/files-layer/MountedRoot.ts"
import {
  isCanonicalPathAtOrUnder,
  isWindowsDiskPath,
  isWindowsNativePath,
  rulesOf
} from "./diskPaths.ts"

export function isLocalMountPath(path: string): boolean {
  // The slash keeps a neighbour such as "/local-mountain" out.
  return path === LOCAL_MOUNT_PATH || path.startsWith(`${LOCAL_MOUNT_PATH}/`)
}

/** Throws for a path that leaves the mount, or that the disk behind it can't hold. */
export function checkMountPath(path: string, mountedRoot: MountedRoot): void {
  if (path.includes("\0")) throw refusal("a path can't hold a null character", path)
  if (!isLocalMountPath(path)) return
  if (!isLocalMountPath(posix.normalize(path))) {
    throw refusal(`the path leaves ${LOCAL_MOUNT_PATH}`, path)
  }
  const isOfWindows = typeof mountedRoot !== "string" || isWindowsDiskPath(mountedRoot)
  // Names are taken from the path as it was given, so "aux/../b" is refused as well. The two dot
  // names are let through because they end in a dot and would otherwise fail the Windows check;
  // normalizing resolves them.
  const odd = isOfWindows
    ? namesOf(path).find((name) => name !== "." && name !== ".." && isRefusedByWindows(name))
    : undefined
  if (odd !== undefined) throw refusal(`Windows can't hold the name ${JSON.stringify(odd)}`, path)
}

export function toDiskPath(mountPath: string, mountedRoot: MountedRoot): string | null {
  if (!isLocalMountPath(mountPath)) return null
  checkMountPath(mountPath, mountedRoot)
  const names = namesOf(posix.normalize(mountPath))
  if (typeof mountedRoot === "string") return rulesOf(mountedRoot).join(mountedRoot, ...names)
  const [drive, ...rest] = names
  return drive !== undefined && mountedRoot.drives.includes(drive)
    ? win32.join(`${drive}:\\`, ...rest)
    : null
}

export function toLocalMountPath(diskPath: string, mountedRoot: MountedRoot): string | null {
  if (typeof mountedRoot !== "string") {
    const drive = diskPath.slice(0, 1).toUpperCase()
    // "C:data" is turned away here: without a separator it depends on the current folder of that
    // drive.
    if (!isWindowsNativePath(diskPath) || !mountedRoot.drives.includes(drive)) return null
    return below(drive, slashed(win32.normalize(diskPath).slice("C:\\".length)))
  }
  const rules = rulesOf(mountedRoot)
  if (!rules.isAbsolute(diskPath)) return null
  if (rules === win32) {
    const isHeld =
      isWindowsNativePath(diskPath) &&
      isCanonicalPathAtOrUnder(win32.normalize(diskPath), win32.normalize(mountedRoot))
    if (!isHeld) return null
  }
  const way = rules.relative(mountedRoot, diskPath)
  // A bare prefix test for ".." would also reject a real entry named "..a", hence the separator.
  if (way === ".." || way.startsWith(`..${rules.sep}`) || rules.isAbsolute(way)) return null
  // Under posix rules a backslash is an ordinary character of a name and has to stay.
  return below(rules === win32 ? slashed(way) : way)
}

/** What follows the mount, as the layer's own file system names it. */
export function toFolderPath(mountPath: string): string {
  return mountPath.slice(LOCAL_MOUNT_PATH.length) || "/"
}

/** The other way round. */
export function toMountPath(folderPath: string): string {
  return folderPath === "/" ? LOCAL_MOUNT_PATH : LOCAL_MOUNT_PATH + folderPath
}

export function toFolderDiskPath(folderPath: string, mountedRoot: MountedRoot): string | null {
  return toDiskPath(LOCAL_MOUNT_PATH + folderPath, mountedRoot)
}

export function requireFolderDiskPath(folderPath: string, mountedRoot: MountedRoot): string {
  const diskPath = toFolderDiskPath(folderPath, mountedRoot)
  if (diskPath !== null) return diskPath
  const message = `ENOENT: drive unavailable, '${LOCAL_MOUNT_PATH}${folderPath}'`
  throw Object.assign(new Error(message), { code: "ENOENT" })
}

/** The names of a mount path, from the top. */
export function namesOf(mountPath: string): readonly string[] {
  // The prefix is cut by length and not checked, so the caller has to pass a path of the mount.
  return toFolderPath(mountPath)
    .split("/")
    .filter((name) => name !== "")
}

function below(...names: readonly string[]): string {
  // A drive's root and the mounted folder itself leave an empty name behind.
  return posix.join(LOCAL_MOUNT_PATH, ...names).replace(/(.)\/$/, "$1")
}

function slashed(path: string): string {
  return path.replaceAll("\\", "/")
}

/**
 * Such a name would reach something else: a device, another stream of a file, or the file without the
 * last dot.
 */
function isRefusedByWindows(name: string): boolean {
  // A device name counts up to the first dot and in any case: "aux.txt" is refused,
  // "auxiliary.txt" is not.
  return (
    // oxlint-disable-next-line no-control-regex
    /[<>:"|?*\\\u0000-\u001f]/.test(name) ||
    /[. ]$/.test(name) ||
    /^(?:con|prn|aux|nul|com[0-9¹²³]|lpt[0-9¹²³]|conin\$|conout\$)(?:\.|$)/i.test(name)
  )
}

function refusal(reason: string, path: string): Error {
  return Object.assign(new Error(`EINVAL: ${reason}, '${path}'`), { code: "EINVAL" })
}
