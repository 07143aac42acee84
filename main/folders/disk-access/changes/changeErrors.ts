/*
 * Turns a disk failure into an error that names the folder path the caller asked about, and gives
 * missing rights one wording, whether the disk reported them or a caller decided so through
 * `refuseChange`.
 */
import { posix } from "node:path"
import { toMountPath } from "../../mount-paths/index.ts"
import { diskError, readErrorCode } from "../diskErrors.ts"

/** Why the disk won't take a change, for the assistant. */
export function toChangeError({
  error,
  filePath,
  syscall
}: {
  readonly error: unknown
  /** A folder path. */
  readonly filePath: string
  readonly syscall: string
}): Error {
  // A failure without a readable code counts as EIO, so the message still begins with one.
  const code = readErrorCode(error) ?? "EIO"
  if (code === "EACCES" || code === "EPERM") return refuseChange(filePath)
  if (code === "EBUSY") {
    return Object.assign(new Error(describeSharingLock(toMountPath(filePath))), { code })
  }
  // No `code` property is set here, but `readErrorCode` still finds the code at the start of the
  // message.
  return new Error(
    code === "ELOOP"
      ? `EACCES: permission denied, '${filePath}' is a symlink`
      : `${code}: ${syscall} '${filePath}'`
  )
}

export function refuseChange(filePath: string): Error {
  return diskError("EACCES", "the user's computer doesn't allow this change", filePath)
}

function describeSharingLock(mountPath: string): string {
  return `EBUSY: ${posix.basename(mountPath)} is open in another program, which keeps it from being changed, '${mountPath}'`
}
