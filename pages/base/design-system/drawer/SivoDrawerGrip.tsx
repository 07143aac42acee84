import { Dialog } from "radix-ui"
import { useRef, type MouseEvent, type PointerEvent } from "react"
import { useUiTranslations } from "../texts/useUiTranslations.ts"

/** The part of its height by which the drawer must be pulled down to close. */
const CLOSING_PART = 0.25
/** Pixels; a hand that presses trembles. */
const TREMOR = 4

/**
 * Stands directly in the drawer and closes it when it is pressed or pulled down. Pulled too little,
 * the drawer goes back.
 */
export function SivoDrawerGrip() {
  const t = useUiTranslations("Ui.components.overlay")
  const startY = useRef(0)
  const distance = useRef(0)

  const onPointerDown = (event: PointerEvent) => {
    event.currentTarget.setPointerCapture(event.pointerId)
    startY.current = event.clientY
    distance.current = 0
  }
  const onPointerMove = (event: PointerEvent) => {
    const drawer = event.currentTarget.parentElement
    if (!drawer || !event.currentTarget.hasPointerCapture(event.pointerId)) return
    distance.current = Math.max(0, event.clientY - startY.current)
    drawer.style.transitionDuration = "0s"
    drawer.style.translate = `0 ${distance.current}px`
  }
  const onClick = (event: MouseEvent) => {
    const drawer = event.currentTarget.parentElement
    const closingDistance = (drawer?.offsetHeight ?? 0) * CLOSING_PART
    if (distance.current <= TREMOR || distance.current >= closingDistance) return
    event.preventDefault()
    drawer?.style.removeProperty("transition-duration")
    drawer?.style.removeProperty("translate")
  }
  return (
    <Dialog.Close
      aria-label={t("close")}
      onPointerDown={onPointerDown}
      onPointerMove={onPointerMove}
      onClick={onClick}
      className="group absolute inset-x-0 top-0 mx-auto flex h-5 w-24 touch-none items-center justify-center rounded-control"
    >
      <span className="h-1 w-9 rounded-full bg-(--border-darker) transition-colors group-hover:bg-(--border-control)" />
    </Dialog.Close>
  )
}
