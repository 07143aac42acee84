import { Effect } from "effect"
import { realpath } from "node:fs/promises"
import { basename, dirname, join } from "node:path"
import { GitError } from "#shared/desktop/modules/index.ts"
import { isInsideFolder } from "../../../base/paths/index.ts"
import { replaceText, type EditedText } from "../../file-contents/index.ts"
import { toWriteError } from "./toWriteError.ts"

/** Writes a file of the working copy, if it is still the one that was edited. Its path begins at the root. */
export const saveWorkingFile = Effect.fnUntraced(function* (root: string, edited: EditedText) {
  const { path } = edited
  const folder = isWorkingPath(path)
    ? yield* Effect.tryPromise({
        try: () => findRealFolder(dirname(join(root, path))),
        catch: toWriteError
      })
    : null
  // A link can lead anywhere.
  if (folder === null || !isInsideFolder(root, folder)) {
    return yield* new GitError({ code: "invalid_path" })
  }
  return yield* Effect.mapError(replaceText(join(folder, basename(path)), edited), toWriteError)
})

/** Without links, also where the last folders went with the file. */
async function findRealFolder(folder: string): Promise<string> {
  try {
    return await realpath(folder)
  } catch (error) {
    const isGone = (error as NodeJS.ErrnoException).code === "ENOENT" && dirname(folder) !== folder
    if (!isGone) throw error
    return join(await findRealFolder(dirname(folder)), basename(folder))
  }
}

/** Git's own folder is no working file: what lies there can be a program that git starts. */
const isWorkingPath = (path: string): boolean =>
  !path.includes("\0") &&
  path.split(process.platform === "win32" ? /[\\/:]/ : "/").every(
    // Some file systems take the last ones for ".git" too.
    (name) => !["", ".", ".."].includes(name) && !/^(?:\.git|git~1)[ .]*$/i.test(name)
  )
