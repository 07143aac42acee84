import { useState, type DragEvent, type HTMLAttributes } from "react"
import type { DropPosition } from "../../../parts/chat-lists/index.ts"
import { getPointerDropPosition } from "./getPointerDropPosition.ts"

interface RowDrop {
  readonly targetId: string
  readonly position: DropPosition
}

export interface RowReorder {
  /** Ids of the list's rows, in their order. */
  readonly ids: readonly string[]
  /** Of the drags that may end here. */
  readonly dragType: string
  readonly onDrop: (movedId: string, targetId: string, position: DropPosition) => void
}

/** Lets the rows of one list be dragged to other places in it. */
export function useRowReorder({ ids, dragType, onDrop }: RowReorder) {
  const [drop, setDrop] = useState<RowDrop | null>(null)
  const listProps: HTMLAttributes<HTMLElement> = {
    onDragOver(event) {
      if (!event.dataTransfer.types.includes(dragType)) return
      event.preventDefault()
      const next = readDrop(event, ids)
      if (next?.targetId !== drop?.targetId || next?.position !== drop?.position) setDrop(next)
    },
    onDragLeave(event) {
      if (!event.currentTarget.contains(event.relatedTarget as Node | null)) setDrop(null)
    },
    onDrop(event) {
      const movedId = event.dataTransfer.getData(dragType)
      if (!movedId) return
      event.preventDefault()
      const place = readDrop(event, ids)
      setDrop(null)
      if (place) onDrop(movedId, place.targetId, place.position)
    }
  }
  return {
    listProps,
    positionAt: (id: string): DropPosition | null => (drop?.targetId === id ? drop.position : null)
  }
}

/** The row under the pointer, and which half of it. */
function readDrop(
  { currentTarget, target, clientY }: DragEvent,
  ids: readonly string[]
): RowDrop | null {
  const rows = [...currentTarget.children]
  const index = rows.findIndex((row) => row.contains(target as Node))
  const targetId = ids[index]
  if (targetId === undefined) return null
  return { targetId, position: getPointerDropPosition(rows[index]!, clientY) }
}
