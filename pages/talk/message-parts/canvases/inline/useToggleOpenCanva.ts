import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { isSameCanvasVersion } from "#shared/records/canvas/isSameCanvasVersion.ts"
import { useCanvaContext } from "../../../open-canvas/index.ts"

interface ToggleOpenCanva {
  readonly canva: CanvasRecord
  /** The chat offers nothing that could be asked about the document. */
  readonly areActionsDisabled?: boolean | undefined
  /** Hears first whether the document is being opened. */
  readonly onToggleOpen?: ((isOpening: boolean) => void) | undefined
}

/** Opens the document of a card beside the chat, or closes it there. */
export function useToggleOpenCanva({
  canva,
  areActionsDisabled = false,
  onToggleOpen
}: ToggleOpenCanva) {
  const { openCanva, setOpenCanva } = useCanvaContext()
  const isOpen = isSameCanvasVersion(canva, openCanva)
  return {
    isOpen,
    handleToggleOpenCanva: (): void => {
      onToggleOpen?.(!isOpen)
      if (isOpen) setOpenCanva(null)
      else setOpenCanva(canva, { areActionsDisabled })
    }
  }
}
