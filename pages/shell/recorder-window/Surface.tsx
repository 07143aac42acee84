import { useRef, type MouseEvent, type ReactNode } from "react"
import { cn } from "../../base/design-system/index.ts"

/** A hand that clicks moves a little. Whoever moves more has moved the window. */
const SURFACE_CLICK_SLOP_PX = 4

export interface SurfaceProps {
  readonly label?: string
  /** Null where a click means nothing. */
  readonly onClick: (() => void) | null
  readonly className: string
  readonly children: ReactNode
}

/** Ground by which the window is moved, and that can be clicked beside its buttons. */
export function Surface({ label, onClick, className, children }: SurfaceProps) {
  const press = useRef<{ readonly x: number; readonly y: number } | null>(null)
  const release = ({ target, screenX, screenY }: MouseEvent): void => {
    const start = press.current
    press.current = null
    if (!start || isOnButton(target)) return
    const moved = Math.hypot(screenX - start.x, screenY - start.y)
    if (moved <= SURFACE_CLICK_SLOP_PX) onClick?.()
  }
  return (
    <div
      data-window-part
      role="group"
      aria-label={label}
      className={cn("border border-darker bg-overlay [--desktop-window-drag:drag]", className)}
      onMouseDown={({ button, target, screenX, screenY }) => {
        press.current = button === 0 && !isOnButton(target) ? { x: screenX, y: screenY } : null
      }}
      onMouseUp={release}
    >
      {children}
    </div>
  )
}

const isOnButton = (target: EventTarget): boolean =>
  target instanceof Element && target.closest("button") !== null
