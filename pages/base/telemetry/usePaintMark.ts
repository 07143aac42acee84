import { useEffect, useEffectEvent } from "react"

/** Marks the moment at which people see a view, each time that `enabled` becomes true. */
export function usePaintMark(
  mark: string,
  enabled: boolean,
  detail?: Readonly<Record<string, unknown>>
): void {
  const setMark = useEffectEvent((name: string) => {
    performance.mark(name, { detail })
  })
  useEffect(() => {
    if (!enabled) return undefined
    let timer: ReturnType<typeof setTimeout> | undefined
    // The frame is drawn after its callbacks, so the next task comes when it stands.
    const frame = requestAnimationFrame(() => {
      timer = setTimeout(() => setMark(mark))
    })
    return () => {
      cancelAnimationFrame(frame)
      clearTimeout(timer)
    }
  }, [mark, enabled])
}
