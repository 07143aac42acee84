import { useId, useLayoutEffect, useRef, useState, type MouseEvent, type ReactNode } from "react"
import { cn } from "../kit/cn.ts"
import type { ScrollPosition } from "../kit/scrollPosition.ts"
import { useSivoStableCallback } from "../kit/useSivoStableCallback.ts"
import {
  SivoContextMenu,
  SivoContextMenuContent,
  SivoContextMenuTrigger
} from "../menu/SivoContextMenu.tsx"
import { createTree } from "./createTree.ts"
import type { FileTreeEntry } from "./FileTreeEntry.ts"
import { mountTree } from "./mountTree.ts"
import type { NameRange } from "./rowNameRanges.ts"
import {
  findContextMenuItem,
  hasExpandedAncestors,
  highlightNames,
  type FileTreeMenuItem
} from "./treeRows.ts"
import { showFocusedRow, viewportOf } from "./treeViewport.ts"
import { useFittedHeight } from "./useFittedHeight.ts"
import { useShownEntries } from "./useShownEntries.ts"
import { useTreeScroll } from "./useTreeScroll.ts"
import "./file-tree.css"

export interface SivoFileTreeProps {
  /** Says what the tree lists. */
  readonly label: string
  /** Folders that hold something need no entry of their own. */
  readonly entries: readonly FileTreeEntry[]
  readonly initialExpandedPaths?: readonly string[] | undefined
  /** Which folders are open, for an owner that loads what is in them. It hears of each that opens or closes. */
  readonly expandedPaths?: readonly string[] | undefined
  readonly onExpandedChange?: ((path: string, isExpanded: boolean) => void) | undefined
  /** Files and folders that version control leaves out. */
  readonly ignoredPaths?: readonly string[] | undefined
  readonly ignoredDescription?: string | undefined
  /** By path, the part of the name that somebody looks for. */
  readonly highlightedRanges?: ReadonlyMap<string, NameRange> | undefined
  /** Where the tree is scrolled to. The user may scroll on; `onScrollPositionChange` tells. */
  readonly scrollPosition?: ScrollPosition | undefined
  readonly onScrollPositionChange?: ((position: ScrollPosition) => void) | undefined
  /** Is brought into sight as soon as its folders are open. */
  readonly revealPath?: string | undefined
  readonly selectedPaths?: readonly string[] | undefined
  readonly onSelectionChange?: ((paths: readonly string[]) => void) | undefined
  /** A file is clicked, or chosen with a key, also when it was selected before. */
  readonly onFileClick?: ((click: FileClick) => void) | undefined
  /** The items of the menu of a row. */
  readonly renderContextMenu?: ((item: FileTreeMenuItem) => ReactNode) | undefined
  /** Lets a folder that holds nothing but another folder share its row, also where an owner opens them. */
  readonly joinsLoneFolders?: boolean | undefined
  /** As high as its rows, where the column around it has room. Few rows never scroll by themselves. */
  readonly fitsRows?: boolean | undefined
  readonly className?: string | undefined
}

export interface FileClick {
  readonly path: string
  readonly isDouble: boolean
  /** From 1, among the files that are not in closed folders. */
  readonly position: number
}

/** Files and folders, as many as there are. It fills its box, and draws what is in sight. */
export function SivoFileTree({
  label,
  entries,
  initialExpandedPaths,
  expandedPaths,
  onExpandedChange,
  ignoredPaths,
  ignoredDescription,
  highlightedRanges,
  scrollPosition,
  onScrollPositionChange,
  revealPath,
  selectedPaths,
  onSelectionChange,
  onFileClick,
  renderContextMenu,
  joinsLoneFolders = expandedPaths === undefined,
  fitsRows = false,
  className
}: SivoFileTreeProps) {
  const box = useRef<HTMLDivElement>(null)
  const highlightName = `sivo-file-tree-${useId().replaceAll(/\W/g, "")}`
  const [tree] = useState(() =>
    createTree({
      entries,
      expandedPaths: initialExpandedPaths ?? [],
      joinsLoneFolders,
      highlightName
    })
  )
  const { model, owned, describeRows } = tree

  /** None once it has been in sight. */
  const waitingPath = useRef<string>(undefined)
  const reveal = useSivoStableCallback(() => {
    const path = waitingPath.current
    if (path === undefined || !viewportOf(model)?.clientHeight) return
    const item = model.getItem(path) ?? model.getItem(`${path}/`)
    if (!item || !hasExpandedAncestors(model, path)) return
    waitingPath.current = undefined
    model.scrollToPath(item.getPath(), { offset: "nearest", focus: false })
  })
  const finishRows = useSivoStableCallback(() => {
    const root = model.getFileTreeContainer()?.shadowRoot
    if (!root) return
    root.querySelector("[role=tree]")?.setAttribute("aria-label", label)
    describeRows(root, ignoredDescription)
    highlightNames(root, highlightName, highlightedRanges)
    reveal()
  })

  useLayoutEffect(
    () => mountTree(model, box.current!, { onRows: finishRows, onResize: reveal }),
    [model, finishRows, reveal]
  )
  useLayoutEffect(() => () => void CSS.highlights.delete(highlightName), [highlightName])
  useShownEntries(tree, entries)
  useLayoutEffect(() =>
    owned.follow(model, { expandedPaths, onExpandedChange, selectedPaths, onSelectionChange })
  )
  useLayoutEffect(() => model.subscribe(() => owned.tellExpansion(model)), [model, owned])
  useFittedHeight(model, box, fitsRows)
  useLayoutEffect(() => {
    model.setGitStatus(ignoredPaths?.map((path) => ({ path, status: "ignored" })))
  }, [ignoredPaths, model])

  useLayoutEffect(finishRows, [finishRows, highlightedRanges, ignoredDescription, label])

  useLayoutEffect(() => {
    waitingPath.current = revealPath
    reveal()
  }, [revealPath, reveal])

  useTreeScroll(model, scrollPosition, onScrollPositionChange)

  const drawn = (
    <div
      ref={box}
      // Paths run from left to right in every language.
      dir="ltr"
      onMouseDown={(event) => {
        // No text of the tree can be selected: a double click would select what stands beside it.
        if (event.detail > 1) event.preventDefault()
      }}
      onFocus={({ nativeEvent }) => showFocusedRow(model, nativeEvent)}
      onClick={({ nativeEvent, shiftKey, ctrlKey, metaKey }) => {
        const item = findContextMenuItem(nativeEvent)
        if (item?.kind !== "file" || shiftKey || ctrlKey || metaKey) return
        const rows = model.getVisibleRows(0, model.getVisibleCount())
        const files = rows.filter(({ kind }) => kind === "file")
        onFileClick?.({
          path: item.path,
          isDouble: nativeEvent.detail > 1,
          position: files.findIndex(({ path }) => path === item.path) + 1
        })
      }}
      className={cn("sivo-file-tree h-full min-h-0", className)}
    />
  )
  return renderContextMenu ? (
    <RowMenu renderContextMenu={renderContextMenu}>{drawn}</RowMenu>
  ) : (
    drawn
  )
}

interface RowMenuProps {
  readonly renderContextMenu: (item: FileTreeMenuItem) => ReactNode
  readonly children: ReactNode
}

function RowMenu({ renderContextMenu, children }: RowMenuProps) {
  const [item, setItem] = useState<FileTreeMenuItem | null>(null)
  const findRow = (event: MouseEvent) => {
    const found = findContextMenuItem(event.nativeEvent)
    setItem(found)
    // Beside the rows there is no menu.
    if (!found) event.preventDefault()
  }
  return (
    <SivoContextMenu>
      <SivoContextMenuTrigger asChild onContextMenu={findRow}>
        {children}
      </SivoContextMenuTrigger>
      <SivoContextMenuContent>{item && renderContextMenu(item)}</SivoContextMenuContent>
    </SivoContextMenu>
  )
}
