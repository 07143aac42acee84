import {
  useCallback,
  useContext,
  useEffect,
  useLayoutEffect,
  useRef,
  useState,
  type FocusEvent,
  type KeyboardEvent
} from "react"
import { cn } from "../../kit/cn.ts"
import { createChart, type Chart, type ChartOption } from "./chartLibrary.ts"
import { readChartTheme, watchChartTheme, type ChartTheme } from "./chartTheme.ts"
import { followTimeCursor } from "./followTimeCursor.ts"
import { ChartScaleContext } from "./SivoChartFrame.tsx"
import type { ChartTimeCursor, SynchronizedTooltipCursor } from "./timeCursor.ts"

/** Where the keys have led. -1 while no point is in focus. */
interface KeyboardCursor {
  readonly dataIndex: number
  readonly seriesIndex: number
}

const atRest: KeyboardCursor = { dataIndex: -1, seriesIndex: 0 }

export interface ChartNavigation {
  readonly rowCount: number
  readonly seriesCount: number
  /** Says a point aloud. */
  readonly describe: (rowIndex: number, seriesIndex: number) => string
  readonly onFocus?: (rowIndex: number | undefined, seriesIndex: number) => void
}

export interface ChartDrawing {
  readonly theme: ChartTheme
  readonly width: number
  readonly height: number
  /** The side on which a tooltip opens that another chart has asked for. */
  readonly getTooltipCursor: () => SynchronizedTooltipCursor | undefined
}

export interface ChartRendererProps {
  /** Called again when the theme or the size changes. Keep it the same while the data is. */
  readonly makeOption: (drawing: ChartDrawing) => ChartOption
  /** Says what the chart shows. */
  readonly label: string
  readonly timeCursor?: ChartTimeCursor | undefined
  readonly navigation?: ChartNavigation | undefined
  readonly onBlur?: ((event: FocusEvent<HTMLDivElement>) => void) | undefined
  readonly className?: string | undefined
}

/** Owns a chart: draws it in the colours of the page, in its size, and leads the keys through its points. */
export function ChartRenderer({
  makeOption,
  label,
  timeCursor,
  navigation,
  onBlur,
  className
}: ChartRendererProps) {
  const container = useRef<HTMLDivElement>(null)
  const chart = useRef<Chart>(null)
  const tooltipCursor = useRef<SynchronizedTooltipCursor>(undefined)
  const cursor = useRef(atRest)
  const [spoken, setSpoken] = useState("")

  const scale = useContext(ChartScaleContext)
  const size = useRef({ width: 0, height: 0 })
  const draw = useCallback(() => {
    const element = container.current
    const { width, height } = size.current
    if (!element || width === 0) return
    const theme = readChartTheme(element)
    const getTooltipCursor = () => tooltipCursor.current
    const current = (chart.current ??= createChart(element, width, height, scale))
    current.resize({ width, height })
    current.setOption(
      {
        animation: !matchMedia("(prefers-reduced-motion: reduce)").matches,
        animationDuration: 260,
        textStyle: { fontFamily: theme.fontFamily, color: theme.text },
        ...makeOption({ theme, width, height, getTooltipCursor })
      },
      { notMerge: true }
    )
  }, [makeOption, scale])

  useLayoutEffect(() => {
    // Its own measure: asking the element would lay out the page anew after each other chart.
    const observer = new ResizeObserver(([entry]) => {
      const { width, height } = entry!.contentRect
      size.current = { width: Math.round(width), height: Math.round(height) }
      draw()
    })
    observer.observe(container.current!)
    const stop = watchChartTheme(draw)
    return () => {
      observer.disconnect()
      stop()
    }
  }, [draw])
  useEffect(
    () => () => {
      chart.current?.dispose()
      chart.current = null
    },
    []
  )
  useEffect(() => {
    if (chart.current && timeCursor) {
      tooltipCursor.current = followTimeCursor(chart.current, timeCursor)
    }
  }, [timeCursor])

  const moveTo = (next: KeyboardCursor) => {
    cursor.current = next
    const { dataIndex, seriesIndex } = next
    chart.current?.dispatchAction({ type: "downplay" })
    chart.current?.dispatchAction({ type: "highlight", dataIndex, seriesIndex })
    chart.current?.dispatchAction({ type: "showTip", dataIndex, seriesIndex })
    navigation?.onFocus?.(dataIndex, seriesIndex)
    setSpoken(navigation?.describe(dataIndex, seriesIndex) ?? "")
  }
  const handleKey = (event: KeyboardEvent) => {
    if (!navigation) return
    const next = moveCursor(event.key, cursor.current, navigation)
    if (!next) return
    event.preventDefault()
    moveTo(next)
  }
  const leave = (event: FocusEvent<HTMLDivElement>) => {
    chart.current?.dispatchAction({ type: "hideTip" })
    chart.current?.dispatchAction({ type: "downplay" })
    navigation?.onFocus?.(undefined, cursor.current.seriesIndex)
    cursor.current = atRest
    setSpoken("")
    onBlur?.(event)
  }
  return (
    <div
      // As an application it gets the arrow keys of those who use a screen reader too.
      role={navigation ? "application" : "img"}
      aria-label={label}
      tabIndex={navigation ? 0 : undefined}
      onKeyDown={handleKey}
      onBlur={leave}
      className={cn(
        "relative h-72 w-full rounded-control in-[.chart-frame]:h-auto in-[.chart-frame]:min-h-0 in-[.chart-frame]:flex-1",
        className
      )}
    >
      {/* Strictly contained: what one chart draws leaves the layout of all others alone. */}
      <div ref={container} aria-hidden dir="ltr" className="size-full contain-strict" />
      <span role="status" className="sr-only">
        {spoken}
      </span>
    </div>
  )
}

/** Left and right go from row to row, up and down from series to series. */
function moveCursor(
  key: string,
  { dataIndex, seriesIndex }: KeyboardCursor,
  { rowCount, seriesCount }: ChartNavigation
): KeyboardCursor | undefined {
  if (rowCount === 0) return undefined
  const row = (index: number) => Math.max(0, Math.min(rowCount - 1, index))
  const series = (index: number) => Math.max(0, Math.min(seriesCount - 1, index))
  switch (key) {
    case "ArrowRight":
      return { dataIndex: row(dataIndex + 1), seriesIndex }
    case "ArrowLeft":
      return { dataIndex: row(dataIndex < 0 ? rowCount - 1 : dataIndex - 1), seriesIndex }
    case "ArrowDown":
      return { dataIndex: row(dataIndex), seriesIndex: series(seriesIndex + 1) }
    case "ArrowUp":
      return { dataIndex: row(dataIndex), seriesIndex: series(seriesIndex - 1) }
    case "Home":
      return { dataIndex: 0, seriesIndex }
    case "End":
      return { dataIndex: rowCount - 1, seriesIndex }
  }
  return undefined
}
