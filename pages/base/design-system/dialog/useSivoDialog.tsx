import { useMemo, type ReactNode } from "react"
import {
  useSivoInternalOverlay,
  type SivoInternalOverlay,
  type SivoOverlayOptions
} from "../overlay/useSivoInternalOverlay.tsx"
import { SivoDialog } from "./SivoDialog.tsx"

export interface SivoDialogHandle extends Omit<SivoInternalOverlay, "setOpen" | "renderContent"> {
  /** The dialog with its `SivoDialogContent`. Where it stands in the page does not matter. */
  readonly render: (content: ReactNode) => ReactNode
}

/** A dialog and the element that opens it: spread `triggerProps` onto a button or a menu item. */
export function useSivoDialog(options?: SivoOverlayOptions): SivoDialogHandle {
  const { triggerProps, getTriggerProps, isOpen, open, close, setOpen, renderContent } =
    useSivoInternalOverlay(options)
  return useMemo(
    () => ({
      triggerProps,
      getTriggerProps,
      isOpen,
      open,
      close,
      render: (content) => (
        <SivoDialog open={isOpen} onOpenChange={setOpen}>
          {renderContent(content)}
        </SivoDialog>
      )
    }),
    [triggerProps, getTriggerProps, isOpen, open, close, setOpen, renderContent]
  )
}
