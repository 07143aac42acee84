/*
 * Frames the content beside a conversation and decides between three layouts: beside it, above it,
 * or over it. The measured width of the parent gives the limits, and the size chosen last is
 * fitted into them on each render. Dragging and arrow keys both end in the same function, which
 * stores the fitted size. While the panel is large, focus that moves elsewhere in the parent asks
 * the owner to end that state.
 */
import { Direction } from "radix-ui"
import {
  useEffect,
  useEffectEvent,
  useState,
  type KeyboardEvent,
  type PointerEvent,
  type ReactNode
} from "react"
import { cn, useReferenceWidth } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { getChatSidePanelSizes } from "./getChatSidePanelSizes.ts"
import { useChosenSize } from "./useChosenSize.ts"

export interface ChatSidePanelProps {
  /** Says what it shows. */
  readonly label: string
  /** People use it while they write: it never covers the conversation. */
  readonly isForWriting?: boolean
  /** It lies over the conversation, until somebody goes back there. */
  readonly isLarge?: boolean
  readonly onLeaveLarge?: () => void
  readonly children: ReactNode
}

/** In percent of the room. */
const KEY_STEP = 4
/** In pixels. Where there is less beside the conversation, the panel covers it or lies above it. */
const LEAST_WIDTH = 220

/** The frame of what stands beside a conversation. Its inner edge can be dragged, or moved by keys. */
export function ChatSidePanel({
  label,
  isForWriting = false,
  isLarge = false,
  onLeaveLarge,
  children
}: ChatSidePanelProps) {
  const t = useTranslations("Panels")
  // Kept as state, not as a ref, so that the panel renders again once its element, and with it the
  // parent to measure, exists.
  const [panel, setPanel] = useState<HTMLElement | null>(null)
  const [chosen, choose] = useChosenSize()
  const isRightToLeft = Direction.useDirection() === "rtl"
  const room = useReferenceWidth(panel?.parentElement) ?? 0
  const { sidePanelDefaultSize, sidePanelMinSize, sidePanelMaxSize } = getChatSidePanelSizes(room)
  const fit = (size: number): number => Math.min(Math.max(size, sidePanelMinSize), sidePanelMaxSize)
  // A stored size may come from a wider window. In a room of 1000 pixels the limits are 28 and 60
  // percent, so a chosen 70 becomes 60.
  const size = fit(chosen ?? sidePanelDefaultSize)
  // An unmeasured room counts as wide enough. Otherwise the conversation's 400 pixels come off
  // first, so a place beside it needs about 620 in all.
  const hasPlaceBeside = room === 0 || (room * sidePanelMaxSize) / 100 >= LEAST_WIDTH
  const isBeside = hasPlaceBeside && !isLarge
  const isAbove = !hasPlaceBeside && isForWriting && !isLarge
  // Calls the latest callback without making the effect subscribe anew when it changes.
  const leaveLarge = useEffectEvent(() => onLeaveLarge?.())
  useEffect(() => {
    const place = panel?.parentElement
    if (!isLarge || !place) return undefined
    const followFocus = ({ target }: FocusEvent): void => {
      if (!panel.contains(target as Node)) leaveLarge()
    }
    // Unlike focus, focusin bubbles, so one listener on the parent hears of everything inside it.
    place.addEventListener("focusin", followFocus)
    return () => place.removeEventListener("focusin", followFocus)
  }, [isLarge, panel])

  const resize = (next: number): void => choose(fit(next))
  const followPointer = ({ currentTarget, pointerId, clientX }: PointerEvent): void => {
    const area = panel?.parentElement?.getBoundingClientRect()
    // Moves also arrive when the pointer merely hovers; the capture tells a drag from that.
    if (!area || !currentTarget.hasPointerCapture(pointerId)) return
    // The distance to the panel's outer edge: with the area ending at 1000, 1000 wide, and the
    // pointer at 600, the size is 40 percent.
    resize((100 * (isRightToLeft ? clientX - area.left : area.right - clientX)) / area.width)
  }
  const followKeys = (event: KeyboardEvent): void => {
    if (event.key !== "ArrowLeft" && event.key !== "ArrowRight") return
    event.preventDefault()
    // Left to right, the left arrow widens the panel; right to left, it narrows it.
    const isWider = (event.key === "ArrowLeft") !== isRightToLeft
    resize(size + (isWider ? KEY_STEP : -KEY_STEP))
  }

  return (
    <aside
      ref={setPanel}
      aria-label={label}
      {...(isBeside && { style: { width: `${size}%` } })}
      {...(isAbove && { "data-above-chat": "" })}
      className={cn(
        "flex min-h-0 shrink-0 flex-col bg-default",
        isBeside && "relative",
        isAbove && "h-2/5 border-b border-default",
        !isBeside && !isAbove && "absolute inset-0 z-10"
      )}
    >
      {isBeside && (
        <div
          role="separator"
          aria-label={t("resize")}
          aria-orientation="vertical"
          aria-valuenow={Math.round(100 - size)}
          tabIndex={0}
          onPointerDown={({ currentTarget, pointerId, button }) => {
            // Capture keeps the moves coming after the pointer has left the thin line.
            if (button === 0) currentTarget.setPointerCapture(pointerId)
          }}
          onPointerMove={followPointer}
          onKeyDown={followKeys}
          className="absolute inset-y-0 start-0 z-10 w-px cursor-col-resize touch-none bg-(--border-default) transition-colors before:absolute before:inset-y-0 before:-inset-x-1 hover:bg-(--text-brand) active:bg-(--text-brand)"
        />
      )}
      <div data-side-panel="" className="contents">
        {children}
      </div>
    </aside>
  )
}
