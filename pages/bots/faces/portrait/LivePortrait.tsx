/*
 * Shows a bot's still face until a canvas portrait has drawn its first frame, and again once that
 * portrait ends or if none can be opened. Status goes from "opening" to "alive" or "still", and
 * "still" takes the canvas away. Looks and states reach the open portrait through a ref, so a
 * change of either doesn't open it anew. The turning area shares that ref, and turns the model
 * directly without rendering React again.
 */
import { useEffect, useRef, useState, type KeyboardEvent, type PointerEvent } from "react"
import { cn } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { AvatarPortraitProps } from "../looks/AvatarPortrait.tsx"
import { openPortrait, type Portrait } from "./openPortrait.ts"

/** Radians for each pixel of a drag, and for each press of a key. */
const DRAG_TURN = 0.009
const DRAG_TIP = 0.006
/**
 * Ten degrees. A drag of 100 pixels sideways makes 0.9 radians, about 52 degrees.
 */
const KEY_TURN = Math.PI / 18

/** A bot that looks at its user. Until it can be drawn, and where it can't, its still face stands there. */
export function LivePortrait({
  look,
  state,
  turnLabel,
  needsGraphicsCard = true,
  renderStill
}: AvatarPortraitProps) {
  const canvas = useRef<HTMLCanvasElement>(null)
  const portrait = useRef<Portrait>(null)
  const [status, setStatus] = useState<"opening" | "alive" | "still">("opening")
  // Holds the newest look and state for the opening effect, which doesn't list them as
  // dependencies.
  const wanted = useRef({ look, state })
  // Stands before the opening effect because effects run in order: on mount it fills the ref while
  // no portrait is there yet.
  useEffect(() => {
    wanted.current = { look, state }
    portrait.current?.want(look, state)
  }, [look, state])
  useEffect(() => {
    const opened = openPortrait({
      ...wanted.current,
      canvas: canvas.current!,
      needsGraphicsCard,
      onFirstFrame: () => setStatus("alive"),
      onEnd() {
        // The portrait has closed itself before this call. Clearing the ref keeps the cleanup from
        // closing it twice.
        portrait.current = null
        setStatus("still")
      }
    })
    portrait.current = opened
    if (!opened) setStatus("still")
    return () => {
      portrait.current?.close()
      portrait.current = null
    }
  }, [needsGraphicsCard])

  if (status === "still") return renderStill(true)
  return (
    <span className="relative inline-flex">
      <span className={cn("inline-flex", status === "alive" && "invisible")}>
        {renderStill(status !== "alive")}
      </span>
      <canvas
        ref={canvas}
        // Wider than the face: it needs room to turn.
        className={cn(
          "pointer-events-none absolute -inset-1/4 size-[150%] max-w-none",
          status === "opening" && "opacity-0"
        )}
      />
      {turnLabel !== undefined && <TurnArea label={turnLabel} portrait={portrait} />}
    </span>
  )
}

interface TurnAreaProps {
  readonly label: string
  readonly portrait: { readonly current: Portrait | null }
}

/** Turns the figure, by dragging or by keys. */
function TurnArea({ label, portrait }: TurnAreaProps) {
  const t = useTranslations("Bots.portrait")
  // The portrait stops asking for frames once nothing moves, so a turn shows only after wake.
  // Without an open portrait nothing happens.
  const turn = (x: number, y: number, z: number): void => {
    portrait.current?.model.turnBy(x, y, z)
    portrait.current?.wake()
  }
  const drag = ({ buttons, movementX, movementY, shiftKey }: PointerEvent): void => {
    // Pointers also move without a button held. Bit 1 is the primary one.
    if ((buttons & 1) === 0) return
    if (shiftKey) turn(movementY * DRAG_TIP, 0, movementX * -DRAG_TURN)
    else turn(movementY * DRAG_TURN, movementX * DRAG_TURN, 0)
  }
  const press = (event: KeyboardEvent): void => {
    const { key, shiftKey } = event
    const aside = { ArrowLeft: -1, ArrowRight: 1 }[key] ?? 0
    const tipped = { ArrowUp: -1, ArrowDown: 1 }[key] ?? 0
    const isReset = key === "Home" || key === "0"
    if (!isReset && aside === 0 && tipped === 0) return
    // Only for the keys used here, which would otherwise scroll the page. Tab and the others keep
    // their effect.
    event.preventDefault()
    if (isReset) portrait.current?.model.resetOrientation()
    // After a reset all three angles are zero, and the call merely wakes the drawing. Shift with
    // ArrowRight gives -10 degrees about z.
    turn(tipped * KEY_TURN, shiftKey ? 0 : aside * KEY_TURN, shiftKey ? -aside * KEY_TURN : 0)
  }
  return (
    <span
      role="img"
      aria-label={label}
      aria-description={t("turn")}
      // Turned by the arrow keys.
      tabIndex={0}
      onPointerDown={(event) => {
        // With capture the drag goes on when the pointer leaves the area.
        if (event.button === 0) event.currentTarget.setPointerCapture(event.pointerId)
      }}
      onPointerMove={drag}
      onKeyDown={press}
      className="absolute inset-0 cursor-grab touch-none rounded-card-md active:cursor-grabbing"
    />
  )
}
