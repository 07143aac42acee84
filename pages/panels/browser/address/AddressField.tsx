/*
 * Shows the address draft in an input and turns focus, mouse and key events into calls on it.
 * Focus by keyboard selects the text at once, while a click that brings the focus waits until
 * mouse up, so that a drag can still mark a part. Leaving the field pauses or ends the draft, and
 * Enter only passes a target to onSubmit, which has to read the text from the draft itself.
 */
import { useRef, type FocusEvent, type KeyboardEvent, type MouseEvent, type RefObject } from "react"
import type { BrowserNavigationTarget } from "#shared/desktop/modules/index.ts"
import { SivoInput } from "../../../base/design-system/index.ts"
import type { ModuleTranslator } from "../../dock/index.ts"
import { browserAddressSubmitTarget } from "./browserAddressSubmitTarget.ts"
import { selectsWholeAddress } from "./selectsWholeAddress.ts"
import type { AddressField as AddressFieldState } from "./useAddressField.ts"

export interface AddressFieldProps {
  readonly t: ModuleTranslator
  readonly address: AddressFieldState
  readonly fieldRef: RefObject<HTMLInputElement | null>
  readonly isMac: boolean
  /** Takes the keyboard when the tab gets it: there is no page yet. */
  readonly isFirst: boolean
  /** A question about what was typed is open: it must still be there afterwards. */
  readonly keepsDraft: boolean
  /** Id of what is said about the text, when it cannot be used. */
  readonly errorId: string | undefined
  readonly onSubmit: (target: BrowserNavigationTarget) => void
}

export function AddressField(props: AddressFieldProps) {
  const { t, address, fieldRef, isMac, isFirst, keepsDraft, errorId, onSubmit } = props
  // Carries one click from mouse down, which comes before the focus event, to mouse up. A ref is
  // enough, as nothing that is rendered depends on it.
  const selectsOnMouseUp = useRef(false)

  const onFocus = ({ currentTarget: field }: FocusEvent<HTMLInputElement>): void => {
    if (!selectsOnMouseUp.current) field.select()
  }
  const onBlur = ({ currentTarget: field, relatedTarget }: FocusEvent<HTMLInputElement>): void => {
    // A long address shows its beginning again once the field is left.
    field.setSelectionRange(0, 0)
    field.scrollLeft = 0
    selectsOnMouseUp.current = false
    // Who leaves the whole window comes back to what they were typing.
    const hasLeftWindow =
      !document.hasFocus() && relatedTarget === null && document.activeElement === field
    // A paused draft keeps its text. endEdit drops it, and the field goes back to the page's
    // address, unless the draft is already submitted for this tab.
    if (keepsDraft || hasLeftWindow) address.pauseEdit()
    else address.endEdit()
  }
  const onMouseDown = ({ currentTarget: field }: MouseEvent<HTMLInputElement>): void => {
    // In a field that already has the focus, a click just places the caret.
    selectsOnMouseUp.current = document.activeElement !== field
  }
  const onMouseUp = (event: MouseEvent<HTMLInputElement>): void => {
    const isDue = selectsOnMouseUp.current
    selectsOnMouseUp.current = false
    if (!isDue || !selectsWholeAddress(event, event.currentTarget)) return
    event.preventDefault()
    event.currentTarget.select()
  }
  const onKeyDown = (event: KeyboardEvent<HTMLInputElement>): void => {
    const { nativeEvent } = event
    // Without a draft there is nothing to undo, so Escape goes on to whatever listens around the
    // field.
    if (event.key === "Escape" && address.status !== "shown") {
      event.stopPropagation()
      address.endEdit()
    } else if (event.key === "Enter" && !nativeEvent.isComposing) {
      event.preventDefault()
      // Null means no new tab, so Shift+Enter, or Meta+Enter away from a Mac, loads in this tab
      // just as Enter alone does.
      onSubmit(browserAddressSubmitTarget(nativeEvent, isMac) ?? "current-tab")
    }
  }
  return (
    <SivoInput
      ref={fieldRef}
      size="sm"
      dir="auto"
      inputMode="url"
      autoCapitalize="off"
      autoComplete="off"
      spellCheck={false}
      className="min-w-0 flex-1"
      data-panel-focus={isFirst ? "" : undefined}
      aria-label={t("address")}
      aria-invalid={errorId !== undefined}
      aria-describedby={errorId}
      placeholder={t("address_placeholder")}
      value={address.value}
      onChange={(event) => address.change(event.target.value)}
      onFocus={onFocus}
      onBlur={onBlur}
      onMouseDown={onMouseDown}
      onMouseUp={onMouseUp}
      onKeyDown={onKeyDown}
    />
  )
}
