import { constants } from "node:fs"
import type { FilesError } from "#shared/desktop/modules/index.ts"
import { openRegularFile, readAtMost, type Content } from "../../file-contents/index.ts"
import { findItem } from "../paths/findItem.ts"
import { toFilesError } from "../paths/toFilesError.ts"

export interface ReadFile extends Content {
  readonly type: "read"
  /** Absolute, and without links. */
  readonly path: string
}

const rejections = ["invalid_path", "outside_workspace", "not_found", "not_file"] as const

export interface RejectedRead {
  readonly type: "rejected"
  readonly reason: (typeof rejections)[number] | "too_large"
  /** In bytes. */
  readonly size: number
}

/** What a rejected read means to whoever wanted to do something with the file. */
export const rejectionCode = (reason: RejectedRead["reason"]): FilesError["code"] =>
  reason === "too_large" ? "action_failed" : reason

/** A whole file of the workspace. All other failures are thrown. */
export async function readFile(
  folder: string,
  path: string,
  limitBytes: number
): Promise<ReadFile | RejectedRead> {
  try {
    const item = await findItem(folder, path)
    await using file = await openRegularFile(item.path, constants.O_RDONLY)
    const content = await readAtMost(file, limitBytes)
    return content
      ? { type: "read", path: item.path, ...content }
      : { type: "rejected", reason: "too_large", size: (await file.stat()).size }
  } catch (error) {
    const failure = toFilesError(error)
    // With "not_directory", a file stands where one of its folders was.
    const code = failure.code === "not_directory" ? "not_found" : failure.code
    const reason = rejections.find((known) => known === code)
    if (reason) return { type: "rejected", reason, size: 0 }
    throw failure
  }
}
