import type { ReactNode } from "react"
import { useTabBot } from "../page/BotPageHost.ts"
import { TabSkeleton, type TabShape } from "./TabSkeleton.tsx"

interface TabOnceReadyProps {
  readonly shape: TabShape
  readonly children: ReactNode
}

/** Keeps a tab's place until its bot is there. Why it isn't coming says the page. */
export const TabOnceReady = ({ shape, children }: TabOnceReadyProps) =>
  useTabBot().kind === "ready" ? children : <TabSkeleton shape={shape} />
