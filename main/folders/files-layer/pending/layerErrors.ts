/*
 * Builds the errors with which the layer turns down an operation, worded like those of a file
 * system. The builders end in layerError, which hands a code and a text to codedError. Keys become
 * mount paths on the way, so a message shows the path under the mount. Only refuseChangeOf throws;
 * the others return the error and leave the throw to their caller.
 */
import { codedError } from "../../disk-access/index.ts"
import { toMountPath } from "../../mount-paths/index.ts"
import type { ViewStat } from "./PendingEntry.ts"

const REASONS = {
  ENOENT: "no such file or directory",
  ENOTDIR: "not a directory",
  ENOTEMPTY: "directory not empty",
  ENAMETOOLONG: "name too long",
  EEXIST: "file already exists",
  EISDIR: "illegal operation on a directory",
  EACCES: "permission denied",
  EINVAL: "invalid argument",
  ELOOP: "too many symbolic links encountered",
  ECANCELED: "operation canceled"
} as const
type ReasonCode = keyof typeof REASONS
/** Those that need words of their own. */
type SpecialCode = "EBUSY" | "EFBIG" | "ENOTSUP"

/** Of files, folders and names: others know a failure by the code that leads its message. */
export function fsError(code: ReasonCode, operation: string, key: string): Error {
  return layerError(code, `${REASONS[code]}, ${operation} '${toMountPath(key)}'`)
}

export function layerError(code: ReasonCode | SpecialCode, words: string): Error {
  return codedError(code, words)
}

/**
 * Shares its code with a plain lack of permission, so only the words tell that a symlink is the
 * reason.
 */
export function symlinkError(operation: string, key: string): Error {
  return layerError("EACCES", `permission denied, ${operation} '${toMountPath(key)}' is a symlink`)
}

/** For new content of what is no file. */
export function changeRefusal(
  stat: Pick<ViewStat, "isDirectory" | "isSymbolicLink">,
  operation: string,
  key: string
): Error {
  // What is neither folder nor symlink ends as a special file, so a regular file must not get
  // here; refuseChangeOf checks isFile first.
  if (stat.isDirectory) return fsError("EISDIR", operation, key)
  if (stat.isSymbolicLink) return symlinkError(operation, key)
  return layerError("EACCES", `cannot change special file '${toMountPath(key)}'`)
}

export function refuseChangeOf(
  stat: Pick<ViewStat, "isFile" | "isDirectory" | "isSymbolicLink">,
  operation: string,
  key: string
): void {
  if (!stat.isFile) throw changeRefusal(stat, operation, key)
}

export const TRASH_MESSAGES = {
  sealed:
    "A call that moves things to the Trash can do nothing else. Move them to the Trash in a call of their own.",
  unavailable:
    "Oska can't reach the Trash of this computer. Ask the user before you delete anything for good."
} as const
