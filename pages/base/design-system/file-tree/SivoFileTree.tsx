import { FileTree } from "@pierre/trees"
import {
  useEffect,
  useId,
  useLayoutEffect,
  useRef,
  useState,
  type MouseEvent,
  type ReactNode
} from "react"
import { cn } from "../kit/cn.ts"
import { createScrollPosition, type ScrollPosition } from "../kit/scrollPosition.ts"
import { useSivoStableCallback } from "../kit/useSivoStableCallback.ts"
import {
  SivoContextMenu,
  SivoContextMenuContent,
  SivoContextMenuTrigger
} from "../menu/SivoContextMenu.tsx"
import { createChangeDecorations } from "./changeDecorations.ts"
import { toRowPath, type FileTreeEntry } from "./FileTreeEntry.ts"
import { OwnedTreeState } from "./OwnedTreeState.ts"
import type { NameRange } from "./rowNameRanges.ts"
import {
  createRowDescriptions,
  findContextMenuItem,
  hasExpandedAncestors,
  highlightNames,
  type FileTreeMenuItem
} from "./treeRows.ts"
import "./file-tree.css"

const ROW_HEIGHT_PX = 28
/** Where there is less room than rows. */
const LEAST_FITTED_ROWS = 6
const SCROLL_VIEWPORT = "[data-file-tree-virtualized-scroll=true]"
const atStart: ScrollPosition = { top: 0, left: 0 }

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
  const [{ model, owned, decorations, scroll, describeRows }] = useState(() => {
    const owned = new OwnedTreeState()
    const decorations = createChangeDecorations(entries)
    return {
      owned,
      decorations,
      scroll: createScrollPosition(scrollPosition ?? atStart),
      describeRows: createRowDescriptions(),
      model: new FileTree({
        paths: entries.map(toRowPath),
        initialExpandedPaths: (initialExpandedPaths ?? []).map((path) => `${path}/`),
        // A folder whose content is still to come would change its row a moment after it was opened.
        flattenEmptyDirectories: joinsLoneFolders,
        itemHeight: ROW_HEIGHT_PX,
        icons: { set: "standard", colored: false },
        renderRowDecoration: decorations.render,
        onSelectionChange: owned.tellSelection,
        unsafeCSS: `
          ::highlight(${highlightName}) { background-color: var(--bg-marker); }
          [data-item-selected=true] { box-shadow: inset 0 0 0 1px var(--border-darker); }
          [data-item-section=decoration] { min-width: max-content; }
        `
      })
    }
  })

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
    const tree = model.getFileTreeContainer()?.shadowRoot
    if (!tree) return
    tree.querySelector("[role=tree]")?.setAttribute("aria-label", label)
    describeRows(tree, ignoredDescription)
    highlightNames(tree, highlightName, highlightedRanges)
    reveal()
  })

  useLayoutEffect(() => {
    model.render({ containerWrapper: box.current! })
    const container = model.getFileTreeContainer()!
    const tree = container.shadowRoot!
    const rows = new MutationObserver(finishRows)
    rows.observe(tree, {
      childList: true,
      characterData: true,
      subtree: true,
      attributeFilter: ["data-item-path", "data-item-git-status"]
    })
    const sizes = new ResizeObserver(reveal)
    sizes.observe(box.current!)
    return () => {
      rows.disconnect()
      sizes.disconnect()
      CSS.highlights.delete(highlightName)
      model.unmount()
      // Beneath a view that waits, effects end and begin again: the tree then draws another one.
      container.remove()
    }
  }, [model, finishRows, reveal, highlightName])

  const shownEntries = useRef(entries)
  useLayoutEffect(() => {
    if (shownEntries.current === entries) return
    decorations.update(entries)
    const paths = entries.map(toRowPath)
    if (hasSamePaths(shownEntries.current, entries)) model.setComposition(model.getComposition())
    else {
      owned.quietly(() =>
        model.resetPaths(paths, { initialExpandedPaths: findExpandedPaths(model) })
      )
    }
    shownEntries.current = entries
  }, [entries, model, owned, decorations])

  useLayoutEffect(() =>
    owned.follow(model, { expandedPaths, onExpandedChange, selectedPaths, onSelectionChange })
  )
  useLayoutEffect(() => model.subscribe(() => owned.tellExpansion(model)), [model, owned])
  useLayoutEffect(() => {
    if (!fitsRows) return undefined
    const fit = () => {
      const rows = model.getVisibleCount()
      box.current!.style.height = `${rows * ROW_HEIGHT_PX}px`
      box.current!.style.minHeight = `${Math.min(rows, LEAST_FITTED_ROWS) * ROW_HEIGHT_PX}px`
    }
    fit()
    return model.subscribe(fit)
  }, [model, fitsRows])

  useLayoutEffect(() => {
    model.setGitStatus(ignoredPaths?.map((path) => ({ path, status: "ignored" })))
  }, [ignoredPaths, model])

  useLayoutEffect(finishRows, [finishRows, highlightedRanges, ignoredDescription, label])

  useLayoutEffect(() => {
    waitingPath.current = revealPath
    reveal()
  }, [revealPath, reveal])

  const { top, left } = scrollPosition ?? atStart
  const isScrollControlled = scrollPosition !== undefined
  useLayoutEffect(() => {
    const viewport = viewportOf(model)
    if (!isScrollControlled || !viewport) return
    scroll.set({ top, left })
    scroll.restore(viewport)
  }, [model, scroll, isScrollControlled, top, left])
  const readScroll = useSivoStableCallback(() => {
    const viewport = viewportOf(model)
    const position = viewport && scroll.readChange(viewport)
    if (position) onScrollPositionChange?.(position)
  })
  useEffect(() => {
    // Scroll events stay in the tree, and do not rise.
    const viewport = viewportOf(model)
    viewport?.addEventListener("scroll", readScroll, { passive: true })
    return () => viewport?.removeEventListener("scroll", readScroll)
  }, [model, readScroll])

  const tree = (
    <div
      ref={box}
      // Paths run from left to right in every language.
      dir="ltr"
      onMouseDown={(event) => {
        // No text of the tree can be selected: a double click would select what stands beside it.
        if (event.detail > 1) event.preventDefault()
      }}
      onFocus={({ nativeEvent }) => {
        const [target] = nativeEvent.composedPath()
        const focusedPath = model.getFocusedPath()
        const isViewport = target instanceof Element && target.matches(SCROLL_VIEWPORT)
        if (!isViewport || !focusedPath || !target.matches(":focus-visible")) return
        model.scrollToPath(focusedPath, { offset: "nearest", focus: false })
      }}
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
  return renderContextMenu ? <RowMenu renderContextMenu={renderContextMenu}>{tree}</RowMenu> : tree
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

function viewportOf(model: FileTree): HTMLElement | null {
  return model.getFileTreeContainer()?.shadowRoot?.querySelector(SCROLL_VIEWPORT) ?? null
}

function hasSamePaths(a: readonly FileTreeEntry[], b: readonly FileTreeEntry[]): boolean {
  return (
    a.length === b.length &&
    a.every(({ path, kind }, index) => path === b[index]!.path && kind === b[index]!.kind)
  )
}

function findExpandedPaths(model: FileTree): string[] {
  return model
    .getVisibleRows(0, model.getVisibleCount())
    .filter(({ isExpanded }) => isExpanded)
    .map(({ path }) => path)
}
