import { useLayoutEffect, useState } from "react"

/** In pixels. Null while there is no element. */
export function useReferenceWidth(reference: unknown): number | null {
  const [width, setWidth] = useState<number | null>(null)
  useLayoutEffect(() => {
    const element = reference instanceof Element ? reference : null
    const measure = (): void => setWidth(element && element.getBoundingClientRect().width)
    measure()
    const observer = new ResizeObserver(measure)
    if (element) observer.observe(element)
    return () => observer.disconnect()
  }, [reference])
  return width
}
