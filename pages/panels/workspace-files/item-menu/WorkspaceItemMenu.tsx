import { type EditorId, EDITORS, nameOfPath } from "#shared/desktop/links/index.ts"
import {
  copyTextToClipboard,
  IconCopy,
  IconExternalLink,
  IconFile,
  IconFileCode,
  IconFolderOpen,
  SivoDropdownMenuItem,
  SivoDropdownMenuSeparator,
  toast
} from "../../../base/design-system/index.ts"
import type { ModuleTranslator } from "../../dock/index.ts"
import { openInEditor, type OpenOutcome } from "./openInEditor.ts"
import { openWithDefaultApp } from "./openWithDefaultApp.ts"
import { useInstalledEditors } from "./useInstalledEditors.ts"

/** What can be done with an item. The menu offers what is there. */
export interface WorkspaceItemHandlers {
  /** Null when the item is gone. */
  readonly absolutePath?: (() => Promise<string | null>) | undefined
  /** In the pane itself. */
  readonly openFile?: (() => void) | undefined
  readonly installedEditors?: (() => Promise<readonly EditorId[]>) | undefined
  readonly openInEditor?: ((editor: EditorId) => Promise<OpenOutcome>) | undefined
  /** Shows the item when an editor does not. */
  readonly editorFallback?: (() => void) | undefined
  readonly openWithDefaultApp?: (() => Promise<OpenOutcome>) | undefined
  /** In the system's file manager. Tells whether it could. */
  readonly reveal?: (() => Promise<boolean>) | undefined
}

export interface WorkspaceItemMenuProps {
  readonly t: ModuleTranslator
  readonly path: string
  readonly handlers: WorkspaceItemHandlers
}

/** The items of a context menu for a file or folder of a session. */
export function WorkspaceItemMenu({ t, path, handlers }: WorkspaceItemMenuProps) {
  const { absolutePath, openFile, reveal, editorFallback } = handlers
  const openOutside = handlers.openWithDefaultApp
  const openWith = handlers.openInEditor
  const editors = useInstalledEditors(openWith && handlers.installedEditors)
  const name = nameOfPath(path)

  const copyPath = async (read: () => Promise<string | null>) => {
    const found = await read().catch(() => undefined)
    if (found === null) toast.error(t("context_menu_missing", { name }))
    else if (found === undefined || !(await copyTextToClipboard(found))) {
      toast.error(t("context_menu_failed"))
    } else toast.success(t("context_menu_copied"))
  }
  const show = async (reveal: () => Promise<boolean>) => {
    if (!(await reveal().catch(() => false))) toast.error(t("context_menu_failed"))
  }

  return (
    <>
      {openFile && (
        <SivoDropdownMenuItem icon={IconFile} onClick={openFile}>
          {t("context_menu_open")}
        </SivoDropdownMenuItem>
      )}
      {openOutside && (
        <SivoDropdownMenuItem
          icon={IconExternalLink}
          onClick={() => void openWithDefaultApp(t, name, openOutside)}
        >
          {t("context_menu_open_default")}
        </SivoDropdownMenuItem>
      )}
      {reveal && (
        <SivoDropdownMenuItem icon={IconFolderOpen} onClick={() => void show(reveal)}>
          {t("context_menu_reveal")}
        </SivoDropdownMenuItem>
      )}
      {absolutePath && (
        <SivoDropdownMenuItem icon={IconCopy} onClick={() => void copyPath(absolutePath)}>
          {t("context_menu_copy_path")}
        </SivoDropdownMenuItem>
      )}
      {/* They are found a moment later: at the end, they move nothing that is being clicked. */}
      {openWith && editors.length > 0 && <SivoDropdownMenuSeparator />}
      {openWith &&
        editors.map((editor) => (
          <SivoDropdownMenuItem
            key={editor}
            icon={IconFileCode}
            onClick={() => void openInEditor(t, editor, openWith, editorFallback)}
          >
            {t("context_menu_open_in_editor", { editor: EDITORS[editor].name })}
          </SivoDropdownMenuItem>
        ))}
    </>
  )
}
