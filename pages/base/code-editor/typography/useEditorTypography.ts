import { useCallback, useState } from "react"

/** In pixels. */
export interface EditorTypography {
  readonly fontSize: number
  readonly lineHeight: number
}

/** What the probe measures, from the moment it is there. It follows the size of the page's text. */
export function useEditorTypography() {
  const [typography, setTypography] = useState<EditorTypography | null>(null)
  const observeTypography = useCallback((probe: HTMLElement | null) => {
    if (!probe) return undefined
    const measure = () => {
      const { width, height } = probe.getBoundingClientRect()
      // Nothing has a size in a hidden tab.
      if (width > 0 && height > 0) setTypography({ fontSize: width, lineHeight: height })
    }
    measure()
    const observer = new ResizeObserver(measure)
    observer.observe(probe)
    return () => observer.disconnect()
  }, [])
  return [typography, observeTypography] as const
}
