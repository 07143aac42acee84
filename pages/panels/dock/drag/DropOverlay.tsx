/*
 * Draws a tinted box over the part of a pane that belongs to the drop zone.
 */
import { cn } from "../../../base/design-system/index.ts"
import type { PanelDropZone } from "../layout/changeTabs.ts"

/**
 * `start` and `end` follow the text direction, so left and right swap sides from right to left.
 */
const places: Readonly<Record<PanelDropZone, string>> = {
  center: "inset-2",
  left: "inset-y-2 start-2 w-[35%]",
  right: "inset-y-2 end-2 w-[35%]",
  top: "inset-x-2 top-2 h-[35%]",
  bottom: "inset-x-2 bottom-2 h-[35%]"
}

/** Shows where in its pane the dragged tab would go. */
export function DropOverlay({ zone }: { readonly zone: PanelDropZone }) {
  return (
    <div
      data-panel-drop-overlay=""
      aria-hidden
      className={cn(
        "pointer-events-none absolute rounded-card-md bg-(--text-brand)/12 ring-1 ring-(--text-brand)/50",
        places[zone]
      )}
    />
  )
}
