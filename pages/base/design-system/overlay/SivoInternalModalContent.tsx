import { Dialog } from "radix-ui"
import { useRef, useState, type ComponentProps, type ElementType } from "react"
import { SivoButtonGroupEmptyProvider } from "../button/SivoButtonGroup.tsx"
import { ControlTextsContext } from "../field/controlTexts.ts"
import { findTabStops } from "../focus/findFocusable.ts"
import { useRootMark } from "../kit/useRootMark.ts"
import {
  SivoInternalOverlayContentContext,
  useSivoInternalOverlayContentProps
} from "./overlayContent.ts"
import { findPageField, getReturnFocusTargets, returnFocus } from "./returnFocus.ts"

export interface SivoInternalModalContentProps extends ComponentProps<typeof Dialog.Content> {
  readonly as?: ElementType<ComponentProps<typeof Dialog.Content>> | undefined
}

/**
 * The content of dialogs, sheets and drawers. Whatever opened it, the focus goes back there: the
 * primitive knows only triggers of its own.
 */
export function SivoInternalModalContent({
  as: Content = Dialog.Content,
  id: ownId,
  onOpenAutoFocus,
  onCloseAutoFocus: ownReturn,
  onPointerDownOutside,
  children,
  ...contentProps
}: SivoInternalModalContentProps) {
  const [targets] = useState(targetsOfFocus)
  const hasWritten = useRef(false)
  useRootMark("data-is-under-dialog", true)
  const { id, onCloseAutoFocus } = useSivoInternalOverlayContentProps({
    id: ownId,
    onCloseAutoFocus: ownReturn
  })
  return (
    <Content
      data-sivo-modal
      {...contentProps}
      {...(id !== undefined && { id })}
      onOpenAutoFocus={(event) => {
        onOpenAutoFocus?.(event)
        if (!event.defaultPrevented && focusFirstField(event.currentTarget)) event.preventDefault()
      }}
      onCloseAutoFocus={(event) => {
        onCloseAutoFocus?.(event)
        if (!event.defaultPrevented && returnFocus([...targets, findPageField])) {
          event.preventDefault()
        }
      }}
      onInputCapture={({ target }) => {
        if (isInForm(target)) hasWritten.current = true
      }}
      onPointerDownOutside={(event) => {
        onPointerDownOutside?.(event)
        // What somebody has written goes only when they say so.
        if (hasWritten.current || isOnToast(event.detail.originalEvent)) event.preventDefault()
      }}
    >
      {/* An overlay opened from in here has its own id and its own way back. */}
      <SivoInternalOverlayContentContext value={null}>
        <ControlTextsContext value={null}>
          <SivoButtonGroupEmptyProvider>{children}</SivoButtonGroupEmptyProvider>
        </ControlTextsContext>
      </SivoInternalOverlayContentContext>
    </Content>
  )
}

/** Read while the content is first drawn: later a field inside may have taken the focus. */
function targetsOfFocus() {
  const focused = document.activeElement
  return focused && focused !== document.body ? getReturnFocusTargets(focused) : []
}

/** The primitive passes by links, and texts that are edited in place. */
const PRIMITIVE_STOPS = ":not(a, [contenteditable]:not([tabindex]))"

/**
 * Where a field comes first, as in a form, its text is there to go on with. The primitive would select
 * it, and the next key would replace it all.
 */
function focusFirstField(content: EventTarget | null): boolean {
  const [first] = content instanceof Element ? findTabStops(content, PRIMITIVE_STOPS) : []
  if (!(first instanceof HTMLInputElement) || first.selectionStart === null) return false
  first.focus({ preventScroll: true })
  first.setSelectionRange(first.value.length, first.value.length)
  return document.activeElement === first
}

/** A search field outside of a form holds nothing that anybody would miss. */
const isInForm = (target: EventTarget): boolean =>
  target instanceof Element && target.closest("form") !== null

function isOnToast(event: PointerEvent): boolean {
  return event.target instanceof Element && event.target.closest("[data-sonner-toaster]") !== null
}
