import { useEffect, useRef, useState, type RefObject } from "react"
import { KivetAvatar, type KivetAvatarProps } from "./KivetAvatar.tsx"

/** The face of a card. Cards of an inbox are many: only those in sight move. */
export function ChonkFace(props: KivetAvatarProps) {
  const box = useRef<HTMLSpanElement>(null)
  const isInSight = useIsInSight(box, props.size === "inbox-card")
  return (
    <span ref={box} className="inline-flex">
      <KivetAvatar {...props} isStill={props.isStill === true || !isInSight} />
    </span>
  )
}

const canWatch = typeof IntersectionObserver !== "undefined"

/** Always true where it isn't watched. */
function useIsInSight(box: RefObject<HTMLElement | null>, isWatched: boolean): boolean {
  const [isInSight, setInSight] = useState(false)
  const watches = isWatched && canWatch
  useEffect(() => {
    if (!watches || !box.current) return undefined
    const observer = new IntersectionObserver(([first]) => setInSight(first!.isIntersecting))
    observer.observe(box.current)
    return () => observer.disconnect()
  }, [box, watches])
  return !watches || isInSight
}
