import { useEffect, useState } from "react"
import { useDesktop } from "../../base/desktop-api/index.ts"
import { PerformanceMonitorPanel } from "./PerformanceMonitorPanel.tsx"

/** What the app's processes cost, while somebody wants to see it: the Debug menu shows and hides it. */
export function PerformanceMonitor() {
  const { desktopApi } = useDesktop()
  const toggles = desktopApi?.handlers?.togglePerformanceMonitor
  const [isShown, setIsShown] = useState(false)
  useEffect(() => {
    const toggle = (): void => setIsShown((isOn) => !isOn)
    toggles?.on(toggle)
    return () => toggles?.off(toggle)
  }, [toggles])
  return isShown ? <PerformanceMonitorPanel /> : null
}
