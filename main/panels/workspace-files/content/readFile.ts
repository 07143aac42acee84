import { constants } from "node:fs"
import { openRegularFile, readAtMost, readStart, type Content } from "../../file-contents/index.ts"
import { findItem } from "../paths/findItem.ts"
import { toFilesError } from "../paths/toFilesError.ts"

export interface ReadFile extends Content {
  readonly type: "read"
  /** Absolute, and without links. */
  readonly path: string
  /** False for the beginning of a file that is too large. */
  readonly isWhole: boolean
}

const rejections = ["invalid_path", "outside_workspace", "not_found", "not_file"] as const

export interface RejectedRead {
  readonly type: "rejected"
  readonly reason: (typeof rejections)[number] | "too_large"
  /** In bytes. */
  readonly size: number
}

/** A file of the workspace, whole or as much of it as allowed. All other failures are thrown. */
export async function readFile(
  folder: string,
  path: string,
  { limitBytes, takesPart }: { readonly limitBytes: number; readonly takesPart: boolean }
): Promise<ReadFile | RejectedRead> {
  try {
    const item = await findItem(folder, path)
    await using file = await openRegularFile(item.path, constants.O_RDONLY)
    const whole = await readAtMost(file, limitBytes)
    if (whole) return { type: "read", path: item.path, isWhole: true, ...whole }
    if (!takesPart) return { type: "rejected", reason: "too_large", size: (await file.stat()).size }
    return {
      type: "read",
      path: item.path,
      isWhole: false,
      ...(await readStart(file, limitBytes))
    }
  } catch (error) {
    const failure = toFilesError(error)
    // With "not_directory", a file stands where one of its folders was.
    const code = failure.code === "not_directory" ? "not_found" : failure.code
    const reason = rejections.find((known) => known === code)
    if (reason) return { type: "rejected", reason, size: 0 }
    throw failure
  }
}
