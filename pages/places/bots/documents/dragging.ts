import { useState, useSyncExternalStore, type DragEvent, type HTMLAttributes } from "react"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import type { Folder, TargetFolder } from "../../../bots/documents/index.ts"
import { dropFolderOf } from "./moveTargets.ts"

const DRAG_CHIP_CLASS_NAME =
  "flex max-w-60 items-center gap-2 rounded-control border border-default bg-default px-2 py-1 text-ui-sm shadow-card"

/** What is being dragged. Only this window can know it before it is dropped. */
let draggedPath: string | null = null
const drags = new Listeners()

function drag(path: string | null): void {
  draggedPath = path
  drags.tell()
}

export const useIsDragged = (path: string): boolean =>
  useSyncExternalStore(drags.subscribe, () => draggedPath === path)

/** The picture that follows the pointer, of the row's icon and title. */
export function showDragChip({ dataTransfer, currentTarget }: DragEvent, title: string): void {
  const holder = document.createElement("div")
  holder.style.cssText =
    "position:fixed;inset:0 auto auto 0;z-index:-1;pointer-events:none;padding:14px 0 0 14px"
  const chip = document.createElement("div")
  chip.className = DRAG_CHIP_CLASS_NAME
  const icon = currentTarget.querySelector("[data-drag-icon]")?.cloneNode(true)
  const words = document.createElement("span")
  words.className = "truncate"
  words.textContent = title
  chip.append(...(icon ? [icon] : []), words)
  holder.append(chip)
  document.body.append(holder)
  dataTransfer.setDragImage(holder, 0, 0)
  setTimeout(() => holder.remove())
}

/** Makes a row one that can be dragged into a folder. */
export const dragPropsOf = (path: string, title: string) => ({
  draggable: true,
  onDragStart(event: DragEvent) {
    drag(path)
    event.dataTransfer.effectAllowed = "move"
    // Dropped elsewhere, it is its name.
    event.dataTransfer.setData("text/plain", title)
    showDragChip(event, title)
  },
  onDragEnd: () => drag(null)
})

export interface FilesDrop {
  readonly isOver: boolean
  readonly targetProps: Pick<HTMLAttributes<HTMLElement>, "onDragOver" | "onDragLeave" | "onDrop">
}

/** Files can be dropped anywhere there. Null: not now. What a folder inside has taken is its own. */
export function useFilesDrop(onFiles: ((event: DragEvent) => void) | null): FilesDrop {
  const [isOver, setIsOver] = useState(false)
  return {
    isOver,
    targetProps: {
      onDragOver(event) {
        const taker = takerOf(event)
        if (taker === "here" && !onFiles) event.dataTransfer.dropEffect = "none"
        if (taker) setIsOver(taker === "here" && onFiles !== null)
      },
      onDragLeave({ currentTarget, relatedTarget }) {
        if (!currentTarget.contains(relatedTarget as Node | null)) setIsOver(false)
      },
      onDrop(event) {
        setIsOver(false)
        if (takerOf(event) === "here") onFiles?.(event)
      }
    }
  }
}

/** Takes it from whatever lies around. Null for what is no file. */
function takerOf(event: DragEvent): "folder" | "here" | null {
  const isTaken = event.defaultPrevented
  if (!isTaken && !hasFiles(event)) return null
  event.preventDefault()
  event.stopPropagation()
  return isTaken ? "folder" : "here"
}

export interface FolderDrop {
  readonly folder: Folder
  /** Files of this machine have no path here. */
  readonly onDrop: (event: DragEvent, target: TargetFolder, path: string | null) => void
}

/** A folder of the list takes what is dropped onto it, and can be dragged itself unless it is somebody's own. */
export function useFolderDragAndDrop({ folder, onDrop }: FolderDrop) {
  const [isOver, setIsOver] = useState(false)
  const target = dropFolderOf(folder)
  const isDragged = useIsDragged(target.path)
  const takes = (event: DragEvent): boolean => (draggedPath === null ? hasFiles(event) : !isDragged)
  return {
    isOver,
    isDragged,
    targetProps: {
      onDragOver(event: DragEvent) {
        if (!takes(event)) return
        event.preventDefault()
        setIsOver(true)
      },
      onDragLeave: () => setIsOver(false),
      onDrop(event: DragEvent) {
        setIsOver(false)
        if (!takes(event)) return
        event.preventDefault()
        onDrop(event, target, draggedPath)
      }
    },
    dragProps: isSomebodysOwn(folder) ? {} : dragPropsOf(target.path, folder.name)
  }
}

/** Of a bot or a project: it stays where it is, and keeps its name. */
export const isSomebodysOwn = ({ kivetId, project, holdsProjects }: Folder): boolean =>
  kivetId !== null || project !== null || holdsProjects

const hasFiles = ({ dataTransfer }: DragEvent): boolean => dataTransfer.types.includes("Files")
