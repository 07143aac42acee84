import { Direction, Portal } from "radix-ui"
import { useEffect, type KeyboardEvent, type MouseEvent } from "react"
import { toast, Toaster, type ToasterProps } from "sonner"
import { findTabStops } from "../focus/findFocusable.ts"
import { useSivoTheme } from "../provider/theme.ts"
import { useUiTranslations } from "../texts/useUiTranslations.ts"
import { showToastsWith, TOASTER_ID } from "./toastPlatform.ts"
import "./toaster.css"

/** Long enough to notice a toast beside one's work, and to read two sentences. */
const READING_MS = 7000

export function PlatformToaster(props: ToasterProps) {
  const { theme } = useSivoTheme()
  const t = useUiTranslations("Ui.components.toast")
  const dir = Direction.useDirection()
  // The platform forgets what it is told before it stands in the page.
  useEffect(() => showToastsWith(toast), [])
  useEffect(foldWhenFocusMovesOn, [])
  // Beside the page and not in it: so toasts stay over the dialogs that open there.
  return (
    <Portal.Root onKeyDown={leaveByKey} onClick={leaveByButton}>
      <Toaster
        id={TOASTER_ID}
        theme={theme}
        containerAriaLabel={t("all")}
        dir={dir}
        position={dir === "rtl" ? "bottom-left" : "bottom-right"}
        duration={READING_MS}
        className="border-none bg-none"
        toastOptions={{
          classNames: {
            toast: "rounded-card-md bg-none p-0 shadow-lg",
            // Where the platform draws them itself, its styles stand outside all layers.
            description: "text-muted!",
            actionButton: "bg-primary! text-inverted-default!",
            cancelButton: "bg-muted! text-muted!"
          }
        }}
        {...props}
      />
    </Portal.Root>
  )
}

/**
 * Toasts stay spread out for as long as the pointer is among them. A dialog that opens meanwhile takes the
 * focus, and needs the room: its buttons may lie below them.
 */
function foldWhenFocusMovesOn(): () => void {
  document.addEventListener("focusin", foldUnlessInside)
  return () => document.removeEventListener("focusin", foldUnlessInside)
}

function foldUnlessInside({ target }: FocusEvent): void {
  // The grid of a workbook brings a place for its own.
  for (const toasts of document.querySelectorAll("[data-sonner-toaster]")) {
    if (toasts.contains(target as Node)) continue
    // The platform folds them at the end of a drag, and has no other way to be asked.
    toasts.dispatchEvent(new Event("dragend", { bubbles: true }))
  }
}

function leaveByKey(event: KeyboardEvent<HTMLElement>): void {
  if (event.key === "Escape") leaveToasts(event.currentTarget)
  else goOnBehindLast(event)
}

/** Most buttons take their toast along, and the focus would go with them. */
function leaveByButton({ target, currentTarget }: MouseEvent<HTMLElement>): void {
  if (target instanceof Element && target.closest("button")) leaveToasts(currentTarget)
}

/** The platform leads the focus back to where it came from. */
function leaveToasts(toasts: HTMLElement): void {
  const focused = document.activeElement
  if (focused instanceof HTMLElement && toasts.contains(focused)) focused.blur()
}

/**
 * They are the last in the page, and the platform leads the focus back to where it came from. Who goes on by
 * the Tab key would go round between there and here for as long as a toast stands.
 */
function goOnBehindLast(event: KeyboardEvent<HTMLElement>): void {
  if (event.key !== "Tab" || event.shiftKey) return
  if (event.target !== findTabStops(event.currentTarget).at(-1)) return
  event.preventDefault()
  const [first] = findTabStops(document.body)
  first?.focus()
  // It leads back once.
  first?.focus()
}
