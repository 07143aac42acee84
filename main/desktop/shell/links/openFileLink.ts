import { Effect } from "effect"
import { editorFileUrl, editorIds, EDITORS, type EditorId } from "#shared/desktop/links/index.ts"
import type { LinkOutcome } from "#shared/desktop/navigation/rpc.ts"
import type { DesktopApp } from "../../../base/app/index.ts"
import { findLinkedFile, type LinkedFile } from "./findLinkedFile.ts"
import { findInstalled, startProgram } from "./systemPrograms.ts"

const schemeOf = (editor: EditorId): string => `${EDITORS[editor].scheme}:`

export const findInstalledEditors = findInstalled(editorIds, schemeOf)

/** Opens a file of this machine in the user's code editor, at the place that the link names. */
export const openFileLink = Effect.fnUntraced(function* (
  href: string
): Effect.fn.Return<LinkOutcome, never, DesktopApp> {
  const file = findLinkedFile(href)
  if (typeof file === "string") return file
  const [editor] = yield* findInstalledEditors
  return editor ? yield* startEditor(editor, file) : "no_application"
})

/** Opens a file in this editor, if the user has it. */
export const openInEditor = Effect.fnUntraced(function* (editor: EditorId, file: LinkedFile) {
  const [installed] = yield* findInstalled([editor], schemeOf)
  return installed ? yield* startEditor(installed, file) : "no_application"
})

const startEditor = (editor: EditorId, { path, lines }: LinkedFile) =>
  Effect.map(startProgram(editorFileUrl(editor, path, lines)), (isStarted) =>
    isStarted ? ("opened" as const) : ("failed" as const)
  )
