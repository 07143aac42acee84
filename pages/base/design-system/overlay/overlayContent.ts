import { createContext, useContext } from "react"

/** What an overlay gives to the content that it opens. */
export interface OverlayContent {
  readonly id: string
  /** Gives the focus back to where the overlay was opened. */
  readonly onCloseAutoFocus: (event: Event) => void
}

export const SivoInternalOverlayContentContext = createContext<OverlayContent | null>(null)

type ContentProps = { readonly [Name in keyof OverlayContent]?: OverlayContent[Name] | undefined }

/**
 * The `id` and `onCloseAutoFocus` for the content of an overlay, from its own props and those of the
 * overlay. Content that places the focus itself prevents the default of the event.
 */
export function useSivoInternalOverlayContentProps({
  id,
  onCloseAutoFocus
}: ContentProps): ContentProps {
  const overlay = useContext(SivoInternalOverlayContentContext)
  if (!overlay) return { id, onCloseAutoFocus }
  return {
    id: id ?? overlay.id,
    onCloseAutoFocus: (event) => {
      onCloseAutoFocus?.(event)
      if (!event.defaultPrevented) overlay.onCloseAutoFocus(event)
    }
  }
}
