import { createContext, type ReactNode } from "react"
import { cn } from "../../kit/cn.ts"

/** How much larger than its own size a chart is shown. */
export const ChartScaleContext = createContext(1)

export interface SivoChartFrameProps {
  readonly children: ReactNode
  /** A chart that is made larger as a whole has to be drawn as finely. */
  readonly scale?: number | undefined
  readonly className?: string | undefined
}

/** A chart in it is as large as it, whatever stands around the plot. */
export function SivoChartFrame({ children, scale = 1, className }: SivoChartFrameProps) {
  const fineness = Math.max(1, scale)
  return (
    <ChartScaleContext value={fineness}>
      {/* A chart can't be made finer, so another one takes its place. */}
      <div key={fineness} className={cn("chart-frame size-full overflow-hidden", className)}>
        {children}
      </div>
    </ChartScaleContext>
  )
}
