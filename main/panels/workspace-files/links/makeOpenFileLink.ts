/*
 * Hands a linked file to an editor, the default app or the file manager. Each way starts with
 * findFile, which turns an unusable link into an error before another program is involved.
 */
import { Effect } from "effect"
import { FilesError, isEditor, type FileLinkTarget } from "#shared/desktop/modules/index.ts"
import { DesktopApp } from "../../../base/app/index.ts"
import { findLinkedFile, openInEditor } from "../../../desktop/shell/index.ts"
import { isProgram } from "./isProgram.ts"

/** Opens links to files of this machine in other programs. */
export function makeOpenFileLink() {
  // Shared by all calls of the returned function, so it must be made once and not for each click.
  const opening = new Set<string>()
  const openOnce = Effect.fnUntraced(function* (url: URL, target: FileLinkTarget) {
    const file = yield* findFile(url)
    if (isEditor(target)) {
      const outcome = yield* openInEditor(target, file)
      if (outcome === "opened") return outcome
      if (outcome === "failed") return yield* new FilesError({ code: "action_failed" })
    }
    // Reached for a non-editor target, and also when the editor gave neither "opened" nor
    // "failed". The result then tells the page that the default app stepped in.
    if (!(yield* openWithDefaultApp(file.path))) return "no_application"
    return isEditor(target) ? "opened_in_default_app" : "opened"
  })
  return (url: URL, target: FileLinkTarget) =>
    Effect.suspend(() => {
      // A double click opens one window.
      if (opening.has(url.href)) return Effect.succeed("busy" as const)
      // Check and mark happen in one synchronous step, so a second click cannot slip between them.
      // The mark goes after success, failure or interruption; otherwise the link would stay busy.
      opening.add(url.href)
      return Effect.ensuring(
        openOnce(url, target),
        Effect.sync(() => opening.delete(url.href))
      )
    })
}

export const showFileLink = Effect.fnUntraced(function* (url: URL) {
  const { path } = yield* findFile(url)
  const { files } = yield* DesktopApp
  yield* Effect.tryPromise({
    try: () => files.reveal(path),
    catch: () => new FilesError({ code: "action_failed" })
  })
})

const findFile = Effect.fnUntraced(function* (url: URL) {
  const file = findLinkedFile(url.href)
  if (file === "missing") return yield* new FilesError({ code: "not_found" })
  if (file === "blocked") return yield* new FilesError({ code: "invalid_path" })
  return file
})

const openWithDefaultApp = Effect.fnUntraced(function* (path: string) {
  const { files } = yield* DesktopApp
  // A program is revealed instead of run, and that counts as success. If the check itself fails,
  // nothing is opened and the result is false.
  const open = async () => ((await isProgram(path)) ? files.reveal(path) : files.open(path))
  return yield* Effect.match(Effect.tryPromise(open), {
    onSuccess: () => true,
    onFailure: () => false
  })
})
