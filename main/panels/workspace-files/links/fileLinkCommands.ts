import type { EditorId } from "#shared/desktop/links/index.ts"
import {
  FILE_LINK_TARGETS,
  isEditor,
  type FileLinkTarget,
  type filesModule,
  type ModuleCommand
} from "#shared/desktop/modules/index.ts"

export interface FileLinkCommand extends Omit<ModuleCommand, "moduleId"> {
  readonly commandId: keyof typeof filesModule.commands
}

/** What can be done with a link to a file of the workspace. `target` is where the user's links open. */
export function fileLinkCommands(
  url: URL,
  target: FileLinkTarget,
  editors: readonly EditorId[]
): readonly FileLinkCommand[] {
  const isPrimary = target === FILE_LINK_TARGETS.filesPanel
  const open = command("open", url, isPrimary)
  const others = otherEditors(url, target, editors)
  return isPrimary ? [open, ...others] : [targetCommand(url, target), open, ...others]
}

/** The same for other files of this machine. The panel shows none of those. */
export const outsideFileLinkCommands = (
  url: URL,
  target: FileLinkTarget,
  editors: readonly EditorId[]
): readonly FileLinkCommand[] => [
  targetCommand(url, target),
  ...otherEditors(url, target, editors),
  command("reveal", url, false)
]

const targetCommand = (url: URL, target: FileLinkTarget): FileLinkCommand =>
  isEditor(target) ? editorCommand(target, url, true) : command("open_with_default_app", url, true)

const otherEditors = (url: URL, target: FileLinkTarget, editors: readonly EditorId[]) =>
  editors.filter((editor) => editor !== target).map((editor) => editorCommand(editor, url, false))

const editorCommand = (editor: EditorId, url: URL, primary: boolean): FileLinkCommand => ({
  commandId: "open_in_editor",
  input: { url: url.href, editor },
  primary
})

const command = (
  commandId: FileLinkCommand["commandId"],
  url: URL,
  primary: boolean
): FileLinkCommand => ({ commandId, input: { url: url.href }, primary })
