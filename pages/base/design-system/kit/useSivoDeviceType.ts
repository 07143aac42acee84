import { useEffect, useState } from "react"

/** Window widths in pixels. Below the second one the sidebar has no place beside the page. */
const MOBILE_BREAKPOINT = 640
const DESKTOP_BREAKPOINT = 960

export type SivoDeviceType = "mobile" | "tablet" | "desktop"

export interface DeviceTypeOptions {
  /** Measures at once. Otherwise the first drawing is one for a desktop. */
  readonly initializeWithValue?: boolean | undefined
}

export function useSivoDeviceType({
  initializeWithValue = false
}: DeviceTypeOptions = {}): SivoDeviceType {
  const [type, setType] = useState(() =>
    initializeWithValue && typeof window !== "undefined" ? measure() : "desktop"
  )
  useEffect(() => {
    const follow = () => setType(measure())
    follow()
    window.addEventListener("resize", follow)
    return () => window.removeEventListener("resize", follow)
  }, [])
  return type
}

function measure(): SivoDeviceType {
  if (window.innerWidth < MOBILE_BREAKPOINT) return "mobile"
  return window.innerWidth < DESKTOP_BREAKPOINT ? "tablet" : "desktop"
}
