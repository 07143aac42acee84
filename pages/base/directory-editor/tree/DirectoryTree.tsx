import {
  useState,
  type DragEvent,
  type KeyboardEvent,
  type MouseEvent,
  type SyntheticEvent
} from "react"
import {
  cn,
  SivoContextMenu,
  SivoContextMenuContent,
  SivoContextMenuTrigger
} from "../../design-system/index.ts"
import { useTranslations } from "../../i18n/index.ts"
import type { ActiveFile } from "../active-file/useActiveFile.ts"
import type { EditorEntry } from "../EditorFile.ts"
import { baseNameOf } from "../paths/relativePaths.ts"
import type { EditorTreeNode } from "./buildDirectoryEditorFileTree.ts"
import { EntryMenuItems } from "./EntryMenuItems.tsx"
import { findNextRow } from "./findNextRow.ts"
import { NewEntryButtons } from "./NewEntryButtons.tsx"
import { PendingEntryField } from "./PendingEntryField.tsx"
import { rowIndent, TreeRowItem } from "./TreeRowItem.tsx"
import { keyOfEntry, listTreeRows, toEntry } from "./treeRows.ts"
import { useAskToDelete } from "./useAskToDelete.ts"
import type { DirectoryTreeModel } from "./useDirectoryTree.ts"
import { useRowFocus } from "./useRowFocus.ts"
import { useTreeDragging } from "./useTreeDragging.ts"

export interface DirectoryTreeProps {
  readonly tree: DirectoryTreeModel
  readonly active: ActiveFile
}

export function DirectoryTree({ tree, active }: DirectoryTreeProps) {
  const t = useTranslations("DirectoryEditor")
  const { nodes, closedPaths, pendingEntry, isReadOnly } = tree
  const rows = listTreeRows(nodes, closedPaths, pendingEntry)
  const nodeRows = rows.filter((row) => row.type === "node")
  const activeKey =
    active.activeFile && keyOfEntry({ entryType: "file", path: active.activeFile.path })
  const { box, tabStopKey, setFocusedKey, focusRow } = useRowFocus(nodeRows, activeKey)
  const dragging = useTreeDragging(tree)
  const askToDelete = useAskToDelete(tree)
  const [menuEntry, setMenuEntry] = useState<EditorEntry | null>(null)

  const pressNode = (node: EditorTreeNode): void => {
    if (node.type === "directory") tree.setOpen(node.path, closedPaths.has(node.path))
    else if (node.file.capabilities?.canSelect !== false) active.select(node.path)
  }
  // All rows share their listeners, so that a change of one file draws one row again.
  const nodeAt = (event: SyntheticEvent): EditorTreeNode | undefined => {
    const keyHere = rowKeyAt(event)
    return nodeRows.find(({ key }) => key === keyHere)?.node
  }
  const entryAt = (event: SyntheticEvent): EditorEntry | undefined => {
    const node = nodeAt(event)
    return node && toEntry(node)
  }
  const press = (event: MouseEvent): void => {
    const node = nodeAt(event)
    if (node) pressNode(node)
  }
  const focusIn = (event: SyntheticEvent): void => {
    const key = rowKeyAt(event)
    // The field in which a name is typed is no row.
    if (key !== undefined) setFocusedKey(key)
  }
  const dragRow = (event: DragEvent): void => {
    const entry = entryAt(event)
    if (entry) dragging.start(event, entry)
  }
  const pressKey = (event: KeyboardEvent): void => {
    const keyHere = rowKeyAt(event)
    const index = nodeRows.findIndex(({ key }) => key === keyHere)
    const node = nodeRows[index]?.node
    if (!node || event.ctrlKey || event.metaKey || event.altKey) return
    const { key } = event
    const isOpen = !closedPaths.has(node.path)
    const isToggle = node.type === "directory" && key === (isOpen ? "ArrowLeft" : "ArrowRight")
    if (isToggle || key === "Enter" || key === " ") pressNode(node)
    else if (key === "F2") tree.startRename(toEntry(node))
    else if (key === "Delete") askToDelete(toEntry(node))
    else {
      // An open directory leads on to what lies in it.
      const isInto = key === "ArrowRight" && node.type === "directory" && node.children.length > 0
      const next = findNextRow(nodeRows, index, isInto ? "ArrowDown" : key)
      if (!next) return
      focusRow(next.key)
    }
    event.preventDefault()
  }
  const openMenu = (event: MouseEvent): void => {
    setMenuEntry(entryAt(event) ?? null)
    if (isReadOnly) event.preventDefault()
  }
  const applyPending = (isByKey: boolean): void => {
    const path = tree.applyPending()
    if (path === null && !isByKey) tree.cancelPending()
    if (path !== null && isByKey) focusRow(keyOfEntry({ ...pendingEntry!, path }))
  }
  const cancelPending = (): void => {
    const { entryType, targetPath, parentPath } = pendingEntry!
    tree.cancelPending()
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
            onClick={press}
            onKeyDown={pressKey}
            onFocus={focusIn}
            onDragStart={dragRow}
            onDragOver={(event) => dragging.over(event, entryAt(event))}
            onDrop={(event) => dragging.drop(event, entryAt(event))}
            onDragLeave={dragging.leave}
            onDragEnd={dragging.end}
            className={cn(
              "min-h-0 flex-1 overflow-x-clip overflow-y-auto p-1.5",
              isTarget(dragging.dropTarget, "") && "bg-state-brand"
            )}
          >
            {rows.map((row) => {
              if (row.type === "pending") {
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
                  isDropTarget={isDirectory && isTarget(dragging.dropTarget, path)}
                  hasError={file?.validationState === "error"}
                />
              )
            })}
          </div>
        </SivoContextMenuTrigger>
        <SivoContextMenuContent
          aria-label={menuEntry ? baseNameOf(menuEntry.path) : t("files")}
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

const isTarget = (
  target: { readonly path: string; readonly isValid: boolean } | null,
  path: string
): boolean => target !== null && target.isValid && target.path === path

const rowKeyAt = ({ target }: { readonly target: EventTarget }): string | undefined =>
  target instanceof Element ? target.closest<HTMLElement>("[data-key]")?.dataset["key"] : undefined
