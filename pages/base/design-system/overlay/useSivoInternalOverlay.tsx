/*
 * Keeps whether one overlay is open and remembers where the focus should go when it closes. A
 * click on the trigger first works out the return targets from the clicked element and then opens.
 * The content gets its id and its close handler through a context, and that handler tries the
 * stored targets.
 */
import { useId, useMemo, useRef, useState, type MouseEvent, type ReactNode } from "react"
import { useSivoStableCallback } from "../kit/useSivoStableCallback.ts"
import { SivoInternalOverlayContentContext } from "./overlayContent.ts"
import { getReturnFocusTargets, returnFocus, type ReturnFocusTarget } from "./returnFocus.ts"

export interface SivoOverlayOptions {
  readonly onOpenChange?: ((isOpen: boolean) => void) | undefined
}

/** For the element that opens an overlay: a button, a menu item, a row. */
export interface SivoOverlayTriggerProps {
  readonly "aria-haspopup": "dialog"
  readonly "aria-expanded": boolean
  readonly "aria-controls": string | undefined
  readonly onClick: (event: MouseEvent) => void
}

export interface SivoInternalOverlay {
  readonly triggerProps: SivoOverlayTriggerProps
  /** The trigger props for an element with a click handler of its own, which comes first. */
  readonly getTriggerProps: (own?: {
    readonly onClick?: ((event: MouseEvent) => void) | undefined
  }) => SivoOverlayTriggerProps
  readonly isOpen: boolean
  readonly open: () => void
  readonly close: () => void
  readonly setOpen: (isOpen: boolean) => void
  readonly renderContent: (content: ReactNode) => ReactNode
}

/** The open state of one overlay, and the way of the focus into it and back. */
export function useSivoInternalOverlay({
  onOpenChange
}: SivoOverlayOptions = {}): SivoInternalOverlay {
  const id = useId()
  const [isOpen, setIsOpen] = useState(false)
  // A ref, since the targets are only read when the overlay closes and nothing drawn depends on
  // them.
  const targets = useRef<readonly ReturnFocusTarget[]>([])
  const setOpen = useSivoStableCallback((isNowOpen: boolean) => {
    setIsOpen(isNowOpen)
    onOpenChange?.(isNowOpen)
  })

  return useMemo(() => {
    const openFrom = (opener: Element | null) => {
      // Worked out now, while a menu item still stands in its menu; once that is gone, its
      // triggers could not be found from it.
      targets.current = opener ? getReturnFocusTargets(opener) : []
      setOpen(true)
    }
    const triggerProps: SivoOverlayTriggerProps = {
      "aria-haspopup": "dialog",
      "aria-expanded": isOpen,
      "aria-controls": isOpen ? id : undefined,
      onClick: (event) => openFrom(event.currentTarget)
    }
    const content = {
      id,
      onCloseAutoFocus: (event: Event) => {
        // With no target that takes the focus, the event keeps its default.
        if (returnFocus(targets.current)) event.preventDefault()
      }
    }
    return {
      triggerProps,
      getTriggerProps: ({ onClick } = {}) => ({
        ...triggerProps,
        onClick: (event) => {
          onClick?.(event)
          // A handler that prevents the default of the click keeps the overlay shut.
          if (!event.defaultPrevented) triggerProps.onClick(event)
        }
      }),
      isOpen,
      open: () => openFrom(null),
      close: () => setOpen(false),
      setOpen,
      renderContent: (children) => (
        <SivoInternalOverlayContentContext value={content}>
          {children}
        </SivoInternalOverlayContentContext>
      )
    }
  }, [id, isOpen, setOpen])
}
