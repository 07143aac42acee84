import { useEffect, useState } from "react"
import { createLateComponent } from "../../../base/design-system/index.ts"
import { useDesktop } from "../../../base/desktop-api/index.ts"
import type { StressTestChatProps } from "./StressTestChat.tsx"

const StressTestChat = createLateComponent<StressTestChatProps>(
  async () => (await import("./StressTestChat.tsx")).StressTestChat
)

/** A long chat that writes itself over the window, to see how the page keeps up. The Debug menu begins it. */
export function StressTest() {
  const { desktopApi } = useDesktop()
  const starts = desktopApi?.handlers?.stressTestStream
  const [isRunning, setRunning] = useState(false)
  useEffect(() => {
    const start = (): void => setRunning(true)
    starts?.on(start)
    return () => starts?.off(start)
  }, [starts])
  return isRunning && <StressTestChat onClose={() => setRunning(false)} />
}
