/*
 * Ties the selection in a code editor to the bubble menu, which uses it as anchor, as source of
 * the plain text and to reset it.
 */
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { CanvaBubbleMenu, useCanvaContext } from "../../open-canvas/index.ts"
import { useSelectedCode, type CodeEditor } from "./useSelectedCode.ts"

export interface SelectedCodeMenuProps {
  readonly canva: CanvasRecord
  /** Null until it is there. */
  readonly editor: CodeEditor | null
}

/** Stands above what is selected in a code editor. */
export function SelectedCodeMenu({ canva, editor }: SelectedCodeMenuProps) {
  const { areActionsDisabled } = useCanvaContext()
  // Passing null while actions are disabled leaves the hook called on each render, as React
  // requires, but without an editor to follow.
  const selected = useSelectedCode(areActionsDisabled ? null : editor)
  return (
    <CanvaBubbleMenu
      canva={canva}
      anchor={selected}
      readPlainContent={() => selected?.text ?? ""}
      onResetSelection={() => selected?.reset()}
    />
  )
}
