import { useEffect, useRef, useState } from "react"
import { createPortal } from "react-dom"
import { computeMouseTrapPoints } from "./computeMouseTrapPoints.ts"

/** So long may the pointer rest on its way before what lies below it counts again. */
const REST_MS = 300

export interface MouseTrapProps {
  /** From which the pointer starts. */
  readonly item: Element
  readonly submenu: Element
}

/** Keeps a submenu open while the pointer is on its way there. */
export function MouseTrap({ item, submenu }: MouseTrapProps) {
  const [points, setPoints] = useState<string | null>(null)
  const trap = useRef<SVGPolygonElement>(null)
  useEffect(() => {
    let rest: ReturnType<typeof setTimeout> | undefined
    const follow = ({ target, clientX, clientY }: PointerEvent): void => {
      clearTimeout(rest)
      if (target instanceof Node && item.contains(target)) {
        setPoints(
          computeMouseTrapPoints({ x: clientX, y: clientY }, submenu.getBoundingClientRect())
        )
      } else if (target === trap.current) rest = setTimeout(() => setPoints(null), REST_MS)
      else setPoints(null)
    }
    document.addEventListener("pointermove", follow)
    return () => {
      clearTimeout(rest)
      document.removeEventListener("pointermove", follow)
    }
  }, [item, submenu])
  if (points === null) return null
  return createPortal(
    <svg aria-hidden className="pointer-events-none fixed inset-0 z-menu size-full">
      <polygon ref={trap} points={points} fill="transparent" className="pointer-events-auto" />
    </svg>,
    document.body
  )
}
