/*
 * Decides what a tab of the files panel shows, from the session's workspace and the file in the
 * tab's input. A subscription delivers the workspace; until then there is a message, and after a
 * failure a way to retry. Once it is ready, `FilesView` gets the tree of that workspace. When the
 * file belongs to another folder, an effect closes or empties the tab.
 */
import { useEffect, useState } from "react"
import { filesModule } from "#shared/desktop/modules/index.ts"
import { LoadFailure } from "../../../base/design-system/index.ts"
import { useSnapshotWhile } from "../../../base/rpc/index.ts"
import { useOskaModule, usePanel } from "../../dock/index.ts"
import { useOwnFileDrafts } from "../drafts/useOwnFileDrafts.ts"
import { FileMessage } from "../file/FileMessage.tsx"
import { decodeFilePanelInput } from "../tabs/fileTabs.ts"
import { planWorkspaceChange } from "../tabs/planWorkspaceChange.ts"
import { getWorkspaceTree } from "../tree/WorkspaceTree.ts"
import { FilesView } from "./FilesView.tsx"

/** A tab of the files panel: the folder that the session works in, beside one of its files. */
export function FilesPanel() {
  const { rpc, t } = useOskaModule(filesModule)
  const { id, visible, input, actions } = usePanel()
  const drafts = useOwnFileDrafts()
  const [store, setStore] = useState(() => rpc.subscription("Workspace"))
  const snapshot = useSnapshotWhile(store, visible)
  const workspace = snapshot.status === "ready" ? snapshot.value : null
  const file = decodeFilePanelInput(input)?.file ?? null
  const workspaceKey = workspace?.workspaceKey

  const { panels, close } = actions
  // Both keys must be known: a workspace that is loading or failed, or a tab without a file, does
  // not count as a change of folder.
  const isOfAnotherFolder =
    workspaceKey !== undefined && file !== null && file.workspaceKey !== workspaceKey
  useEffect(() => {
    if (!isOfAnotherFolder) return
    const tabs = panels.getTabs()
    const tab = tabs.find(({ panelId, instanceId }) => panelId === "files" && instanceId === id)
    if (!tab) return
    const focused = panels.getFocusedTab()?.tabId
    const becomes = planWorkspaceChange(tabs, focused, tab.tabId, workspaceKey)
    if (becomes === "close") close()
    else panels.update(tab, { input: { file: null }, title: t("panel_title"), preview: false })
  }, [isOfAnotherFolder, panels, close, id, workspaceKey, t])

  // Also covers the time until the effect has closed or emptied the tab, so `FilesView` does not
  // get a file of another folder.
  if (snapshot.status === "loading" || isOfAnotherFolder) {
    return <FileMessage text={t("loading_files")} />
  }
  if (!workspace) {
    // `Object(undefined)` is an empty object, so a snapshot without an error can be read too and
    // gives the general text.
    const { code } = Object((snapshot as { readonly error?: unknown }).error) as { code?: string }
    return (
      <LoadFailure
        text={t(code === "session_unavailable" ? "no_folder" : "files_failed")}
        onRetry={() => setStore(rpc.subscription("Workspace"))}
        className="p-4"
      />
    )
  }
  const tree = getWorkspaceTree(rpc, workspace.workspaceKey, workspace.viewState)
  return (
    <FilesView
      key={workspace.workspaceKey}
      workspaceKey={workspace.workspaceKey}
      tree={tree}
      drafts={drafts}
      file={file}
    />
  )
}
