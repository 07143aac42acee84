import { useState, type ReactNode } from "react"
import { cn } from "../../../base/design-system/index.ts"

export interface DropSlotProps {
  /** Of the drags that may end here. */
  readonly dragType: string
  /** Is told what the drag carries. */
  readonly onDrop: (dragged: string) => void
  readonly children: ReactNode
}

/** Something can be dropped on what stands inside, which shows it. */
export function DropSlot({ dragType, onDrop, children }: DropSlotProps) {
  const [isTarget, setIsTarget] = useState(false)
  return (
    <div
      className={cn("rounded-control", isTarget && "bg-state-hover ring-1 ring-focus")}
      onDragOver={(event) => {
        if (!event.dataTransfer.types.includes(dragType)) return
        event.preventDefault()
        setIsTarget(true)
      }}
      onDragLeave={({ currentTarget, relatedTarget }) => {
        if (!currentTarget.contains(relatedTarget as Node | null)) setIsTarget(false)
      }}
      onDrop={(event) => {
        setIsTarget(false)
        const dragged = event.dataTransfer.getData(dragType)
        if (!dragged) return
        event.preventDefault()
        onDrop(dragged)
      }}
    >
      {children}
    </div>
  )
}
