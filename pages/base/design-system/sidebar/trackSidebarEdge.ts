/*
 * Turns pointer events on the handle into widths for the sidebar. A press measures the shell and
 * starts a drag, moves pass through the reducer and commit widths that are not to be kept, and the
 * release commits the last one for good. The drag, the phase and the snap timer are shared by
 * these handlers, while the nearness of the pointer is followed on the whole window. The returned
 * function ends all of it.
 */
import { readMotionTiming } from "../kit/glide.ts"
import {
  readSidebarMinOpenWidth,
  SIDEBAR_REQUESTED_WIDTH_PROPERTY
} from "./readSidebarMinOpenWidth.ts"
import { SIDEBAR_RESIZE_IDLE, sidebarResizeInteractionReducer } from "./sidebarResizeInteraction.ts"
import {
  clampSidebarWidth,
  getRequestedWidth,
  getSidebarCollapseWidth,
  getSidebarResizeGeometry,
  getSidebarResizeProximityIntensity,
  type SidebarSide
} from "./sidebarWidth.ts"

/** Resizes, opens or closes the sidebar, whichever the requested width means. */
export type CommitSidebarWidth = (
  requestedWidth: number,
  collapseWidth: number,
  options: { readonly persistent: boolean }
) => void

export interface SidebarEdge {
  readonly side: SidebarSide
  readonly wrapper: HTMLElement
  readonly isOpen: () => boolean
  readonly commitWidth: CommitSidebarWidth
}

interface Drag {
  readonly pressX: number
  /** How far beside the edge the pointer took hold of it. */
  readonly grip: number
  readonly collapseWidth: number
  /**
   * As the pointer asks for it, not clamped: it may be below the minimum or negative.
   */
  requestedWidth: number
  hasMoved: boolean
}

/**
 * Lets the pointer drag the sidebar by its handle, and shows the handle while the pointer is near.
 * Works on the elements themselves, since a drag must not wait for a drawing of the page.
 */
export function trackSidebarEdge(
  handle: HTMLElement,
  { side, wrapper, isOpen, commitWidth }: SidebarEdge
): () => void {
  // The handle must be a direct child of the element whose edge it moves.
  const shell = handle.parentElement!
  let shellRect = shell.getBoundingClientRect()
  let drag: Drag | null = null
  let interaction = SIDEBAR_RESIZE_IDLE
  let snapTimer: ReturnType<typeof setTimeout> | undefined

  const measure = () => {
    shellRect = shell.getBoundingClientRect()
  }
  const requestedWidthAt = (pointerX: number) =>
    getRequestedWidth(getSidebarResizeGeometry(shellRect, side), pointerX)

  const press = (event: PointerEvent) => {
    if (event.button !== 0) return
    event.preventDefault()
    cancelSnap()
    measure()
    // Moves keep reaching the handle when the pointer leaves it, and the loss of the capture is
    // what ends the drag.
    handle.setPointerCapture(event.pointerId)
    handle.dataset["dragging"] = ""
    const open = isOpen()
    // With a left sidebar from 0 to 272, a press at 275 gives a grip of 3 and a requested width of
    // 272, so the edge doesn't jump. A closed one has no grip and opens up to the pointer.
    const grip = open ? requestedWidthAt(event.clientX) - shellRect.width : 0
    const requestedWidth = requestedWidthAt(event.clientX) - grip
    const collapseWidth = getSidebarCollapseWidth(
      readSidebarMinOpenWidth(wrapper),
      open ? requestedWidth : undefined
    )
    drag = { pressX: event.clientX, grip, collapseWidth, requestedWidth, hasMoved: false }
    interaction = sidebarResizeInteractionReducer(interaction, {
      type: "start",
      open,
      requestedWidth,
      collapseWidth
    })
    showProximity(event)
  }

  const move = (event: PointerEvent) => {
    if (!drag || !handle.hasPointerCapture(event.pointerId)) return
    // Stays true when the pointer returns to where it was pressed. Vertical movement alone doesn't
    // count.
    drag.hasMoved ||= event.clientX !== drag.pressX
    if (!drag.hasMoved) return
    drag.requestedWidth = requestedWidthAt(event.clientX) - drag.grip
    interaction = sidebarResizeInteractionReducer(interaction, { type: "move", ...drag })
    // A timer left over from this snap would cut the next one short.
    if (interaction.phase === "magnetic") cancelSnap()
    if (interaction.phase === "snapping-open") {
      // Further moves keep the running timer; starting it anew would put off the end for as long
      // as the pointer moves.
      snapTimer ??= setTimeout(finishSnap, readMotionTiming(wrapper, "slow").duration)
    }
    follow(drag)
  }

  const finishSnap = () => {
    snapTimer = undefined
    if (!drag) return
    // The pointer may rest by now, so the last requested width is applied without waiting for a
    // move.
    const action = { type: "finish-snapping-open", ...drag } as const
    interaction = sidebarResizeInteractionReducer(interaction, action)
    follow(drag)
  }

  const follow = ({ requestedWidth, collapseWidth }: Drag) => {
    if (interaction.phase === "live") {
      const width = `${clampSidebarWidth(requestedWidth)}px`
      wrapper.style.setProperty(SIDEBAR_REQUESTED_WIDTH_PROPERTY, width)
    }
    // Gets the width unclamped: raised to 240, it could no longer fall below a collapse width of
    // 144.
    commitWidth(requestedWidth, collapseWidth, { persistent: false })
  }

  /** However it ends: the pointer was released, or something took it away. */
  const release = (event: PointerEvent) => {
    if (!drag) return
    const { hasMoved, requestedWidth, collapseWidth } = drag
    // Cleared before `showProximity`, which would otherwise keep the handle at full strength.
    drag = null
    delete handle.dataset["dragging"]
    cancelSnap()
    interaction = sidebarResizeInteractionReducer(interaction, { type: "finish" })
    showProximity(event)
    if (hasMoved) commitWidth(requestedWidth, collapseWidth, { persistent: true })
  }

  const cancelSnap = () => {
    clearTimeout(snapTimer)
    snapTimer = undefined
  }

  let shownIntensity = 0
  const showProximity = ({ clientX, clientY }: PointerEvent) => {
    const edgeX = side === "left" ? shellRect.right : shellRect.left
    // Beside the shell the vertical distance is 0, so 7 pixels from the edge give 1 - 7 / 28 =
    // 0.75. Above or below it the nearest corner counts.
    const y = Math.min(shellRect.bottom, Math.max(shellRect.top, clientY))
    const distance = Math.hypot(clientX - edgeX, clientY - y)
    showHandle(getSidebarResizeProximityIntensity(distance, drag !== null), y - shellRect.top)
  }
  const showHandle = (intensity: number, y: number) => {
    // Spares the style writes while the pointer moves far away. The first 0 after a visible handle
    // still goes through and hides it.
    if (intensity === 0 && shownIntensity === 0) return
    shownIntensity = intensity
    handle.style.setProperty("--sidebar-resize-proximity-y", `${y}px`)
    handle.style.setProperty("--sidebar-resize-proximity-indicator-opacity", String(intensity))
  }
  const hideHandle = () => {
    if (!drag) showHandle(0, 0)
  }

  const listeners = new AbortController()
  const { signal } = listeners
  handle.addEventListener("pointerdown", press, { signal })
  handle.addEventListener("pointermove", move, { signal })
  handle.addEventListener("lostpointercapture", release, { signal })
  window.addEventListener("pointermove", showProximity, { signal })
  window.addEventListener("blur", hideHandle, { signal })
  document.documentElement.addEventListener("pointerleave", hideHandle, { signal })
  window.addEventListener("resize", measure, { signal })
  // The observer reports changes of size, not of place, so the ends of transitions are measured as
  // well.
  shell.addEventListener("transitionend", measure, { signal })
  const resizes = new ResizeObserver(measure)
  resizes.observe(shell)
  return () => {
    listeners.abort()
    resizes.disconnect()
    // A pending snap would otherwise still commit a width after the tracking has ended.
    cancelSnap()
  }
}
