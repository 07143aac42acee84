/*
 * Draws the loaded part of a workspace as a file tree, with status lines above it for folders that
 * could not be listed in full. The component keeps no tree state of its own: expansion, selection
 * and scroll position are read from the view that useWorkspaceTree gives, and changes to them go
 * back as tagged updates through tree.change. File clicks take another way, straight to onOpen
 * with a mode that depends on whether the click was double.
 */
import { useMemo } from "react"
import { nameOfPath } from "#shared/desktop/links/index.ts"
import { filesModule, type FolderEntry } from "#shared/desktop/modules/index.ts"
import { SivoFileTree, type FileTreeEntry } from "../../../base/design-system/index.ts"
import { useOskaModule } from "../../dock/index.ts"
import { FileMessage } from "../file/FileMessage.tsx"
import { TreeItemMenu } from "../item-menu/TreeItemMenu.tsx"
import { SearchStatus } from "../search/SearchStatus.tsx"
import type { OpenMode } from "../tabs/fileTabs.ts"
import { collectLoadedEntries, isFolder, isKnownMissing } from "../tree/listings.ts"
import { useWorkspaceTree, type WorkspaceTree } from "../tree/WorkspaceTree.ts"
import { useHeldBack } from "../useHeldBack.ts"

export interface WorkspaceTreeViewProps {
  readonly workspaceKey: string
  readonly tree: WorkspaceTree
  readonly revealedPath: string | undefined
  readonly onOpen: (path: string, mode: OpenMode) => void
}

/**
 * Scroll positions pass through useHeldBack with this delay, while expansion and selection changes
 * go to the tree at once.
 */
const SCROLL_SAVE_DELAY_MS = 400
/** More lines of trouble would push the tree away. */
const MAX_TROUBLES = 2

/** The folders and files of a workspace, as far as somebody has opened them. */
export function WorkspaceTreeView({
  workspaceKey,
  tree,
  revealedPath,
  onOpen
}: WorkspaceTreeViewProps) {
  const { t } = useOskaModule(filesModule)
  const { view, listings, incomplete, isLoaded } = useWorkspaceTree(tree)
  // Tied to the listings alone, so a change of selection or scroll position does not build the
  // entries anew.
  const entries = useMemo(() => collectLoadedEntries(".", listings).map(toTreeEntry), [listings])
  const scrollSave = useHeldBack(
    (position: { readonly top: number; readonly left: number }) =>
      tree.change({ _tag: "SetTreeScroll", position }),
    SCROLL_SAVE_DELAY_MS
  )
  // Trouble with the root counts at all times. Trouble with another folder counts only while it is
  // expanded and not known to be missing, so closing a folder also takes its line away.
  const troubles = [...incomplete].filter(
    ([path]) =>
      path === "." || (view.expandedPaths.includes(path) && !isKnownMissing(path, listings))
  )
  // Has to come before the empty message below, or a workspace still loading would be shown as an
  // empty folder.
  if (!isLoaded) return <FileMessage text={t("loading_files")} />
  // A path that the listings show to be missing is not handed to the tree, which then gets
  // undefined as if nothing were to be revealed.
  const isRevealed = revealedPath !== undefined && !isKnownMissing(revealedPath, listings)
  return (
    <>
      {troubles.slice(0, MAX_TROUBLES).map(([path, trouble]) => (
        <SearchStatus
          key={path}
          role="alert"
          text={t(`folder_${trouble}`, { name: nameOfPath(path === "." ? workspaceKey : path) })}
        />
      ))}
      {entries.length === 0 && troubles.length === 0 ? (
        <FileMessage text={t("folder_empty")} />
      ) : (
        <div className="min-h-0 flex-1">
          <SivoFileTree
            label={t("tree_label")}
            entries={entries}
            expandedPaths={view.expandedPaths}
            onExpandedChange={(path, expanded) =>
              tree.change({ _tag: "SetFolderExpansion", path, expanded })
            }
            selectedPaths={view.selectedPaths}
            onSelectionChange={(paths) => tree.change({ _tag: "SetSelection", paths })}
            scrollPosition={view.treeScroll}
            onScrollPositionChange={scrollSave.call}
            revealPath={isRevealed ? revealedPath : undefined}
            onFileClick={({ path, isDouble }) => onOpen(path, isDouble ? "kept-open" : "preview")}
            renderContextMenu={(item) => (
              <TreeItemMenu workspaceKey={workspaceKey} {...item} onOpen={onOpen} />
            )}
          />
        </div>
      )}
    </>
  )
}

const toTreeEntry = (entry: FolderEntry): FileTreeEntry => ({
  path: entry.path,
  kind: isFolder(entry) ? "directory" : "file"
})
