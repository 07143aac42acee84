/*
 * Lays out the tree and the file of one tab and keeps the two in step. A file picked in `TreePane`
 * goes through `open`, which records the passage to show and then opens a tab; the new path comes
 * back as `file`, and an effect marks it in the tree and names the tab. The layout reports whether
 * it is narrow, and that decides whether the tree stands beside the file or over it. Tabs are
 * looked up anew for each update, since they can change between renders.
 */
import { useEffect, useState, type ReactNode } from "react"
import { nameOfPath } from "#shared/desktop/links/index.ts"
import { filesModule } from "#shared/desktop/modules/index.ts"
import {
  SivoFileTreeLayout,
  useSivoResetState,
  useSivoStableCallback
} from "../../../base/design-system/index.ts"
import { usePageStore } from "../../../service/account-change/index.ts"
import { useOskaModule, usePanel } from "../../dock/index.ts"
import type { FileDrafts } from "../drafts/FileDrafts.ts"
import { FileContentView } from "../file/FileContentView.tsx"
import { openWithDefaultApp } from "../item-menu/openWithDefaultApp.ts"
import { workspaceItemHandlers } from "../item-menu/workspaceItemHandlers.ts"
import { selectionToShow, type SelectionToShow } from "../links/selectionToShow.ts"
import { openFileTab, type OpenMode, type TabFile } from "../tabs/fileTabs.ts"
import { useTabFile } from "../tabs/useTabFile.ts"
import type { WorkspaceTree } from "../tree/WorkspaceTree.ts"
import { useHeldBack } from "../useHeldBack.ts"
import { FileToolbar } from "./FileToolbar.tsx"
import { TreePane } from "./TreePane.tsx"

export interface FilesViewProps {
  readonly workspaceKey: string
  readonly tree: WorkspaceTree
  readonly drafts: FileDrafts
  readonly file: TabFile | null
}

const WIDTH_SAVE_DELAY_MS = 400

/**
 * The tree of a workspace beside one of its files. Where there is no room for both, the tree lies over the
 * file while somebody looks for another.
 */
export function FilesView({ workspaceKey, tree, drafts, file }: FilesViewProps) {
  const { rpc, t } = useOskaModule(filesModule)
  const { id, visible, actions } = usePanel()
  const { panels } = actions
  const tabFile = useTabFile(panels, id)
  // Taken from the tree for the first render only; a width that changes there later does not move
  // this view.
  const [treeWidth, setTreeWidth] = useState(tree.getSnapshot().view.preferredTreeWidthRem)
  const widthSave = useHeldBack(
    (widthRem: number) => tree.change({ _tag: "SetTreeWidth", widthRem }),
    WIDTH_SAVE_DELAY_MS
  )
  const [isNarrow, setIsNarrow] = useState(false)
  const [isTreeClosed, setIsTreeClosed] = useState(false)
  const [isTreeOverFile, setIsTreeOverFile] = useState(false)
  const path = file?.path
  // Starts from the file's path, or from nothing while the tab is hidden. `TreePane` sets another
  // path when a search is cleared.
  const [revealedPath, setRevealedPath] = useSivoResetState(visible ? path : undefined, [
    visible,
    path
  ])

  // What `follow` returns becomes the cleanup, so it runs when the tab is hidden, the tree changes
  // or the view goes away.
  useEffect(() => (visible ? tree.follow() : undefined), [tree, visible])
  const { flushScroll } = tabFile
  const findOwnTab = () => panels.getTabs().find(({ instanceId }) => instanceId === id)
  // The agent opens files as well, and gives their tabs no name.
  const nameTab = useSivoStableCallback((title: string) => {
    const ownTab = findOwnTab()
    if (ownTab) panels.update(ownTab, { title })
  })
  // Runs when the tab is shown or hidden and when its path changes. A tab that is visible but has
  // no file leaves the selection of the tree alone.
  useEffect(() => {
    if (!visible) flushScroll()
    else if (path !== undefined) {
      tree.openFoldersAbove(path)
      tree.change({ _tag: "SetSelection", paths: [path] })
      nameTab(nameOfPath(path))
    }
  }, [tree, visible, path, flushScroll, nameTab])

  const selection = usePageStore(selectionToShow)
  // A passage for another file or workspace is passed over. With nothing recorded the first
  // comparison fails already, as `workspaceKey` is a string.
  const range =
    selection?.workspaceKey === workspaceKey && selection.path === path
      ? selection.range
      : undefined

  const open = (path: string, mode: OpenMode, range?: SelectionToShow["range"]) => {
    // Comes before the tab opens, so that the passage is there when the file appears. Opening
    // without a range clears the last one, which would otherwise be shown again for the same file.
    selectionToShow.set(range ? { workspaceKey, path, range } : null)
    // Only a tab without a file passes on its own id.
    openFileTab(panels, { workspaceKey, path }, mode, file ? undefined : findOwnTab()?.tabId)
    setIsTreeOverFile(false)
  }
  const keepOpen = () => {
    // The first edit turns a preview into a lasting tab. A tab that is none already, or is gone,
    // gets no update.
    const ownTab = findOwnTab()
    if (ownTab?.preview) panels.update(ownTab, { preview: false })
  }

  // Each width has its own flag. A tree closed in the wide layout is still closed after the panel
  // was narrow for a while, whatever was toggled there.
  const isTreeShown = isNarrow ? isTreeOverFile : !isTreeClosed
  const toggleTree = () =>
    isNarrow ? setIsTreeOverFile(!isTreeOverFile) : setIsTreeClosed(!isTreeClosed)
  const treePane = (
    <TreePane
      workspaceKey={workspaceKey}
      tree={tree}
      revealedPath={revealedPath}
      onReveal={setRevealedPath}
      onOpen={open}
    />
  )
  const toolbar = (more?: ReactNode) =>
    file && (
      <FileToolbar t={t} path={file.path} isTreeShown={isTreeShown} onToggleTree={toggleTree}>
        {more}
      </FileToolbar>
    )
  // Without a file the tree stays in the layout even when narrow, as there is nothing to lie over.
  // The pane is mounted in one place at a time; moving it mounts it anew, but the search text
  // lives in `tree` and stays.
  const isTreeApart = isNarrow && file !== null
  return (
    <div className="relative size-full min-h-0">
      <SivoFileTreeLayout
        treeWidth={treeWidth}
        onTreeWidthChange={(widthRem) => {
          // The layout follows at once, while the tree is told through the held-back call.
          setTreeWidth(widthRem)
          widthSave.call(widthRem)
        }}
        isTreeCollapsed={file !== null && (isNarrow || isTreeClosed)}
        onNarrowChange={setIsNarrow}
        preview={
          file && (
            <FileContentView
              key={file.path}
              rpc={rpc}
              t={t}
              drafts={drafts}
              file={file}
              selection={range}
              isSeen={visible}
              toolbar={toolbar}
              onFirstEdit={keepOpen}
              onScrollChange={(position) => tabFile.saveScroll(file.path, position)}
              onViewChange={(view) => tabFile.saveView(file.path, view)}
              openOutside={() => {
                const target = { workspaceKey, path: file.path }
                const item = workspaceItemHandlers(rpc, target, "file")
                void openWithDefaultApp(t, nameOfPath(file.path), item.openWithDefaultApp)
              }}
            />
          )
        }
      >
        {!isTreeApart && treePane}
      </SivoFileTreeLayout>
      {isTreeApart && isTreeOverFile && (
        <div className="absolute inset-x-0 top-9 bottom-0 z-sticky bg-default">{treePane}</div>
      )}
    </div>
  )
}
