import type { RefObject } from "react"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { CanvaBubbleMenu } from "../../canvases/index.ts"
import { useSelectedPassage } from "../../passages/index.ts"

export interface ReadTextMenuProps {
  readonly canva: CanvasRecord
  /** Around the text. */
  readonly frame: RefObject<HTMLElement | null>
}

/** Stands above what is selected in a text that can only be read, which has no menu of its own. */
export function ReadTextMenu({ canva, frame }: ReadTextMenuProps) {
  const selected = useSelectedPassage(frame, "[role=textbox]")
  return (
    <CanvaBubbleMenu
      canva={canva}
      anchor={selected && selected.range}
      readPlainContent={() => selected?.passage.selectedText ?? ""}
      onResetSelection={() => getSelection()?.removeAllRanges()}
    />
  )
}
