import { useLayoutEffect, useState, type RefObject } from "react"

export interface Size {
  readonly width: number
  readonly height: number
}

/** The size that an element takes up. Null until it is measured, which is before it is seen. */
export function useSize(ref: RefObject<HTMLElement | null>): Size | null {
  const [size, setSize] = useState<Size | null>(null)
  useLayoutEffect(() => {
    const element = ref.current
    if (!element) return undefined
    const measure = (): void => {
      const { offsetWidth: width, offsetHeight: height } = element
      setSize((last) =>
        last?.width === width && last.height === height ? last : { width, height }
      )
    }
    measure()
    const sizes = new ResizeObserver(measure)
    sizes.observe(element)
    return () => sizes.disconnect()
  }, [ref])
  return size
}
