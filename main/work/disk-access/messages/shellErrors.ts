import { lstat } from "node:fs/promises"
import { getSystemErrorMap } from "node:util"
import { readErrorCode } from "../diskErrors.ts"

/** How the emulated shell refuses what its own files don't show. */
const SANDBOX_REFUSAL = /^EACCES: permission denied, '(.+)' resolves outside sandbox$/

/** A folder that the disk won't open looks to the emulated shell like one outside of its world. */
export async function explainSandboxRefusal(
  error: unknown,
  toDisk: (path: string) => string
): Promise<unknown> {
  const path = error instanceof Error ? SANDBOX_REFUSAL.exec(error.message)?.[1] : undefined
  if (path === undefined) return error
  try {
    await lstat(toDisk(path))
    return error
  } catch (failure) {
    const code = readErrorCode(failure) ?? "EIO"
    return code === "ENOENT" || code === "ELOOP" ? error : new Error(`${code}: lstat '${path}'`)
  }
}

/** Whether the disk itself kept a folder closed, and not a rule of ours. */
export function isMaskedFolderError(error: unknown): boolean {
  if (!(error instanceof Error)) return false
  const code = "code" in error ? error.code : undefined
  if (code === "EBUSY" || /^(?:EFBIG|EACCES|EPERM)\b/.test(error.message)) return true
  return error.name === "Error" && (code === "EACCES" || code === "EPERM" || code === "EFBIG")
}

/** What a program that copied files has said, by the system's name for it. */
export function readCopyErrorCode(error: unknown): string {
  if (!(error instanceof Error)) return "EIO"
  if ("code" in error && typeof error.code === "string") return error.code
  if (!("stderr" in error) || typeof error.stderr !== "string") return "EIO"
  const reason = error.stderr.trim().split(": ").at(-1)?.toLowerCase()
  const known = [...getSystemErrorMap().values()].find(([, message]) => message === reason)
  return known?.[0] ?? "EIO"
}
