/*
 * Follows one linked file by treating its own folder as the workspace, so followItem and
 * readContent work unchanged for files anywhere on the machine.
 */
import { Effect, Stream } from "effect"
import { basename, dirname } from "node:path"
import { fileURLToPath } from "node:url"
import { FilesError, type FileContent } from "#shared/desktop/modules/index.ts"
import { findRealPath } from "../../../desktop/local-files/index.ts"
import { findLinkedFile } from "../../../desktop/shell/index.ts"
import { isSameContent, readContent } from "../content/readContent.ts"
import { followItem } from "../followItem.ts"

/** What a link to a file of this machine leads to, now and after each change. */
export const followLinkedFile = (
  url: URL,
  as: "text" | "bytes"
): Stream.Stream<FileContent, FilesError> =>
  Stream.unwrap(
    Effect.gen(function* () {
      const file = findLinkedFile(url.href)
      if (file === "blocked") return yield* new FilesError({ code: "invalid_path" })
      // A missing file keeps its path, so that the first read reports the failure.
      const named = file === "missing" ? fileURLToPath(url) : file.path
      // Links are resolved before the split: if /a/x leads to /b/y, the folder is /b. With /a, the
      // target would count as outside.
      const real = yield* Effect.promise(() => findRealPath(named).catch(() => named))
      const [folder, path] = [dirname(real), basename(real)]
      return followItem<FileContent>({
        folder,
        path,
        read: () => readContent(folder, path, as),
        lost: { _tag: "Missing" },
        isSame: isSameContent
      })
    })
  )
