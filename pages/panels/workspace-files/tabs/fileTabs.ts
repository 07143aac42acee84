import { Option, Schema } from "effect"
import { nameOfPath } from "#shared/desktop/links/index.ts"
import { FilePanelInput, type ScrollPosition } from "#shared/desktop/modules/index.ts"
import type { ModulePanelActions, ModulePanelTab } from "../../dock/index.ts"

export const FILES_PANEL = "files"

/** A file that a tab shows, and how it was left. */
export type TabFile = NonNullable<FilePanelInput["file"]>
export type FileView = NonNullable<TabFile["view"]>

/** A preview tab is replaced by the next preview. */
export type OpenMode = "preview" | "kept-open"

export interface FileTabSnapshot {
  readonly tabId: string
  readonly file: TabFile
  readonly mode: OpenMode
}

export type OpenPlan =
  | { readonly type: "focus" | "keep-open"; readonly tabId: string }
  | { readonly type: "replace-preview"; readonly tabId: string; readonly file: TabFile }
  | { readonly type: "open"; readonly file: TabFile; readonly mode: OpenMode }

const decodeInput = Schema.decodeUnknownOption(FilePanelInput)

/** Null for what is no input of a files tab. */
export const decodeFilePanelInput = (input: unknown): FilePanelInput | null =>
  Option.getOrNull(decodeInput(input))

/** The tabs that show a file. */
export const filePanelSnapshots = (tabs: readonly ModulePanelTab[]): readonly FileTabSnapshot[] =>
  tabs.flatMap(({ panelId, tabId, input, preview }) => {
    const file = panelId === FILES_PANEL && decodeFilePanelInput(input)?.file
    return file ? [{ tabId, file, mode: preview ? "preview" : "kept-open" }] : []
  })

export function planOpenFile(
  tabs: readonly FileTabSnapshot[],
  file: TabFile,
  mode: OpenMode
): OpenPlan {
  const shown = tabs.find((tab) => isSameFile(tab.file, file))
  if (shown) {
    const isKept = mode === "kept-open" && shown.mode === "preview"
    return { type: isKept ? "keep-open" : "focus", tabId: shown.tabId }
  }
  const preview = tabs.find(
    (tab) => tab.mode === "preview" && tab.file.workspaceKey === file.workspaceKey
  )
  if (mode === "preview" && preview) {
    return { type: "replace-preview", tabId: preview.tabId, file }
  }
  return { type: "open", file, mode }
}

/**
 * Opens a file in a tab, and tells whether it could. `emptyTabId` is a tab without a file, which takes it in
 * place of a new one.
 */
export function openFileTab(
  panels: ModulePanelActions,
  file: TabFile,
  mode: OpenMode,
  emptyTabId?: string
): boolean {
  const plan = planOpenFile(filePanelSnapshots(panels.getTabs()), file, mode)
  const title = nameOfPath(file.path)
  if (plan.type === "open") {
    const tab = { input: { file }, title, preview: mode === "preview" }
    if (emptyTabId !== undefined) return panels.update({ tabId: emptyTabId }, tab)
    return panels.open({ panelId: FILES_PANEL, instanceId: crypto.randomUUID(), ...tab })
  }
  if (plan.type === "keep-open") panels.update(plan, { preview: false })
  if (plan.type === "replace-preview") panels.update(plan, { input: { file }, title })
  return panels.focus(plan)
}

const isSameFile = (left: TabFile, right: TabFile): boolean =>
  left.workspaceKey === right.workspaceKey && left.path === right.path

export type { ScrollPosition }
