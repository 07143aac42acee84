/*
 * Draws the directory as a flat list of rows in a box with the role of a tree, along with the
 * buttons, the context menu and the field for an entry being typed. The rows are derived on each
 * render from the nodes, the closed paths and the pending entry of the tree model. Hooks for focus
 * and events work on the same rows, and changes go back through the model.
 */
import { useState, type MouseEvent } from "react"
import { nameOfPath } from "#shared/desktop/links/index.ts"
import {
  cn,
  SivoContextMenu,
  SivoContextMenuContent,
  SivoContextMenuTrigger
} from "../../design-system/index.ts"
import { useTranslations } from "../../i18n/index.ts"
import type { ActiveFile } from "../active-file/useActiveFile.ts"
import type { EditorEntry } from "../EditorFile.ts"
import { EntryMenuItems } from "./EntryMenuItems.tsx"
import { NewEntryButtons } from "./NewEntryButtons.tsx"
import { PendingEntryField } from "./PendingEntryField.tsx"
import { rowIndent, TreeRowItem } from "./TreeRowItem.tsx"
import { keyOfEntry, listTreeRows } from "./treeRows.ts"
import { useAskToDelete } from "./useAskToDelete.ts"
import type { DirectoryTreeModel } from "./useDirectoryTree.ts"
import { useRowFocus } from "./useRowFocus.ts"
import { useTreeEvents } from "./useTreeEvents.ts"

export interface DirectoryTreeProps {
  readonly tree: DirectoryTreeModel
  readonly active: ActiveFile
}

export function DirectoryTree({ tree, active }: DirectoryTreeProps) {
  const t = useTranslations("DirectoryEditor")
  const { nodes, closedPaths, pendingEntry, isReadOnly } = tree
  const rows = listTreeRows(nodes, closedPaths, pendingEntry)
  // The row with the field has no node, so it is left out of what the hooks for focus and events
  // get.
  const nodeRows = rows.filter((row) => row.type === "node")
  // Made with `keyOfEntry` because it is compared with the keys of the rows below.
  const activeKey =
    active.activeFile && keyOfEntry({ entryType: "file", path: active.activeFile.path })
  const { box, tabStopKey, setFocusedKey, focusRow } = useRowFocus(nodeRows, activeKey)
  const askToDelete = useAskToDelete(tree)
  // The listeners sit on the box and not on each row, so `entryAt` has to find the entry that an
  // event belongs to.
  const { listeners, entryAt, dropTarget } = useTreeEvents({
    tree,
    active,
    rows: nodeRows,
    setFocusedKey,
    focusRow,
    askToDelete
  })
  // One menu serves all rows, so the entry it was opened on has to be remembered for its items and
  // its label.
  const [menuEntry, setMenuEntry] = useState<EditorEntry | null>(null)

  const openMenu = (event: MouseEvent): void => {
    // Null stands for the room around the rows, where the menu offers new entries only.
    setMenuEntry(entryAt(event) ?? null)
    if (isReadOnly) event.preventDefault()
  }
  const applyPending = (isByKey: boolean): void => {
    const path = tree.applyPending()
    // Without a path, the entry is dropped when the field was left by other means than a key.
    // After a key the field stays, so that the text can be changed.
    if (path === null && !isByKey) tree.cancelPending()
    // `pendingEntry` is still the value of this render, so its type can be read after the tree has
    // applied it. The key is built from the new path, since the row of a renamed entry changes its
    // key.
    if (path !== null && isByKey) focusRow(keyOfEntry({ ...pendingEntry!, path }))
  }
  const cancelPending = (): void => {
    const { entryType, targetPath, parentPath } = pendingEntry!
    tree.cancelPending()
    // The field takes the focus with it when it goes. It returns to the renamed entry, else to the
    // directory that was to hold the new one, else to the row with the tab stop. An empty
    // `parentPath` is the top, which has no row.
    if (targetPath !== undefined) focusRow(keyOfEntry({ entryType, path: targetPath }))
    else if (parentPath) focusRow(keyOfEntry({ entryType: "directory", path: parentPath }))
    else if (tabStopKey) focusRow(tabStopKey)
  }

  return (
    <div className="flex h-full min-h-0 flex-col">
      {!isReadOnly && <NewEntryButtons startNew={tree.startNew} />}
      <SivoContextMenu>
        <SivoContextMenuTrigger asChild onContextMenu={openMenu}>
          <div
            ref={box}
            role="tree"
            aria-label={t("files")}
            // Paths run from left to right in every language.
            dir="ltr"
            {...listeners}
            className={cn(
              "min-h-0 flex-1 overflow-x-clip overflow-y-auto p-1.5",
              isTarget(dropTarget, "") && "bg-state-brand"
            )}
          >
            {rows.map((row) => {
              if (row.type === "pending") {
                // `aria-level` counts from 1, so a depth of 0 becomes level 1.
                return (
                  <div
                    key={row.key}
                    role="treeitem"
                    aria-level={row.depth + 1}
                    style={rowIndent(row.depth)}
                  >
                    <PendingEntryField
                      pendingEntry={pendingEntry!}
                      onChange={tree.typePending}
                      onApply={applyPending}
                      onCancel={cancelPending}
                    />
                  </div>
                )
              }
              const { key, node, position, siblingCount } = row
              const { path, name, depth } = node
              const isDirectory = node.type === "directory"
              // Without a file the row shows the node's name and is neither off nor in error. Only
              // an explicit `canSelect: false` turns a file's row off; a missing capability does
              // not.
              const file = isDirectory ? undefined : node.file
              return (
                <TreeRowItem
                  key={key}
                  rowKey={key}
                  path={path}
                  name={file?.displayName ?? name}
                  depth={depth}
                  position={position}
                  siblingCount={siblingCount}
                  isDirectory={isDirectory}
                  isOpen={isDirectory && !closedPaths.has(path)}
                  isActive={key === activeKey}
                  isOff={file?.capabilities?.canSelect === false}
                  isTabStop={key === tabStopKey}
                  isDraggable={!isReadOnly}
                  isDropTarget={isDirectory && isTarget(dropTarget, path)}
                  hasError={file?.validationState === "error"}
                />
              )
            })}
          </div>
        </SivoContextMenuTrigger>
        <SivoContextMenuContent
          aria-label={menuEntry ? nameOfPath(menuEntry.path) : t("files")}
          onCloseAutoFocus={(event) => {
            // The field has the focus then.
            if (box.current?.querySelector("input")) event.preventDefault()
          }}
        >
          <EntryMenuItems tree={tree} entry={menuEntry} onDelete={askToDelete} />
        </SivoContextMenuContent>
      </SivoContextMenu>
    </div>
  )
}

/**
 * The empty path is the top, for which the whole box is highlighted. A target that is not valid is
 * never shown as one.
 */
const isTarget = (
  target: { readonly path: string; readonly isValid: boolean } | null,
  path: string
): boolean => target !== null && target.isValid && target.path === path
