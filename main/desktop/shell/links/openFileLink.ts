import { Effect } from "effect"
import { editorFileUrl, editorIds, EDITORS } from "#shared/desktop/links/index.ts"
import type { LinkOutcome } from "#shared/desktop/navigation/rpc.ts"
import type { DesktopApp } from "../DesktopApp.ts"
import { findLinkedFile } from "./findLinkedFile.ts"
import { findInstalled, startProgram } from "./systemPrograms.ts"

export const findInstalledEditors = findInstalled(
  editorIds,
  (editor) => `${EDITORS[editor].scheme}:`
)

/** Opens a file of this machine in the user's code editor, at the place that the link names. */
export const openFileLink = Effect.fnUntraced(function* (
  href: string
): Effect.fn.Return<LinkOutcome, never, DesktopApp> {
  const file = findLinkedFile(href)
  if (typeof file === "string") return file
  const [editor] = yield* findInstalledEditors
  if (!editor) return "no_application"
  return (yield* startProgram(editorFileUrl(editor, file.path, file.lines))) ? "opened" : "failed"
})
