import type { DragEvent } from "react"
import { setSidebarDragImage } from "./setSidebarDragImage.ts"

/** Takes a row along, as what it is under each type of data. */
export function startRowDrag(
  event: DragEvent<HTMLElement>,
  data: Readonly<Record<string, string>>
): void {
  const { dataTransfer } = event
  // Only what the sidebar says: the browser would add the link's address.
  dataTransfer.clearData()
  for (const [type, value] of Object.entries(data)) dataTransfer.setData(type, value)
  dataTransfer.effectAllowed = "move"
  setSidebarDragImage(event, { className: "rounded-control bg-desk" })
}
