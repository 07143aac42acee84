/*
 * Takes drops of other projects and shows a line where the dragged one would land. The pointer's
 * height over the slot decides between before and after, both while dragging and at the drop. What
 * the drop means for the order is left to the caller.
 */
import { useState, type DragEvent, type ReactNode } from "react"
import { SivoSidebar } from "../../../base/design-system/index.ts"
import type { DropPosition } from "../../../parts/chat-lists/index.ts"
import { DropIndicator } from "../sections/DropIndicator.tsx"
import { getPointerDropPosition } from "../sections/getPointerDropPosition.ts"
import { PROJECT_DRAG_TYPE } from "../sections/sidebarDrag.ts"

export interface ProjectReorderSlotProps {
  readonly canTakeDrop: boolean
  readonly onDrop: (projectId: string, position: DropPosition) => void
  /** The entry of a project. */
  readonly children: ReactNode
}

/** Another project can be dropped before or after the one inside. */
export function ProjectReorderSlot({ canTakeDrop, onDrop, children }: ProjectReorderSlotProps) {
  const [position, setPosition] = useState<DropPosition | null>(null)
  return (
    <SivoSidebar.MenuLayoutSlot
      onDragOver={(event) => {
        // While a drag is over the page, browsers reveal the types of its data but not the values,
        // so the type is all that can be checked here.
        if (!canTakeDrop || !event.dataTransfer.types.includes(PROJECT_DRAG_TYPE)) return
        // Without this the browser would refuse the drop.
        event.preventDefault()
        setPosition(readPosition(event))
      }}
      onDragLeave={({ currentTarget, relatedTarget }) => {
        // Moving onto a child also fires this event, and the line must stay then.
        if (!currentTarget.contains(relatedTarget as Node | null)) setPosition(null)
      }}
      onDrop={(event) => {
        setPosition(null)
        const projectId = event.dataTransfer.getData(PROJECT_DRAG_TYPE)
        // A drag of another kind gives no project id, and is left alone.
        if (!canTakeDrop || !projectId) return
        event.preventDefault()
        onDrop(projectId, readPosition(event))
      }}
    >
      {children}
      {position && <DropIndicator position={position} />}
    </SivoSidebar.MenuLayoutSlot>
  )
}

const readPosition = ({ currentTarget, clientY }: DragEvent): DropPosition =>
  getPointerDropPosition(currentTarget, clientY)
