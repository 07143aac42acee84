/*
 * Puts `drawOurs` and `drawBare` on `globalThis`, each of which draws ten charts of one kind,
 * waits two frames and takes them away. The first goes through React and the Sivo components, the
 * second straight to the chart library. The data is computed once on loading, from sines instead
 * of random numbers, so repeated calls draw the same. Neither function measures anything; that is
 * left to the caller.
 */
import type { ReactNode } from "react"
import { flushSync } from "react-dom"
import { createRoot } from "react-dom/client"
import { EnglishTexts } from "../../../i18n/index.ts"
import { SivoProvider } from "../../provider/SivoProvider.tsx"
import { SivoBarChart } from "../cartesian/SivoBarChart.tsx"
import { SivoLineChart } from "../cartesian/SivoLineChart.tsx"
import { SivoBoxPlotChart } from "../distributions/SivoBoxPlotChart.tsx"
import { SivoHistogramChart } from "../distributions/SivoHistogramChart.tsx"
import { createChart, type Chart, type ChartOption } from "../renderer/chartLibrary.ts"
import { SivoFunnelChart } from "../shares/SivoFunnelChart.tsx"
import { SivoPieChart } from "../shares/SivoPieChart.tsx"
import { SivoTreemapChart } from "../treemap/SivoTreemapChart.tsx"
import "../../styles.css"

/**
 * Shared by both functions, so that their work can be compared.
 */
const CHARTS = 10
const kinds = ["Cow", "Goat", "Whey"]

/**
 * A wave between 500 and 1100, shifted by one radian per kind so that the series do not cover each
 * other.
 */
const litres = (index: number, kind: number) => 800 + 300 * Math.sin(index / 20 + kind)
/**
 * `Date.UTC` carries surplus days into the next month: index 31 asks for January 32 and gives
 * "2024-02-01".
 */
const makeRows = (count: number) =>
  Array.from({ length: count }, (_, index) => ({
    day: new Date(Date.UTC(2024, 0, index + 1)).toISOString().slice(0, 10),
    ...Object.fromEntries(kinds.map((kind, place) => [kind, litres(index, place)]))
  })) as readonly Readonly<Record<string, string | number>>[]
const days = makeRows(1000)
const month = makeRows(31)
/**
 * Values climb in steps of 30, from 40 to 370.
 */
const shares = Array.from({ length: 12 }, (_, index) => ({
  id: `${index}`,
  name: `Cheese ${index}`,
  value: 40 + 30 * index
}))
/**
 * Stays between 440 and 520.
 */
const weights = Array.from({ length: 500 }, (_, index) => 480 + 40 * Math.sin(index * 1.7))
const groups = kinds.map((name) => ({ name, values: weights }))

/**
 * The library wants columns where our charts take rows: one list of days, and for each kind a list
 * of values in the same order.
 */
const cartesian = (type: "line" | "bar", rows: typeof days): ChartOption => ({
  xAxis: { type: "category", data: rows.map(({ day }) => day) },
  yAxis: { type: "value" },
  tooltip: { trigger: "axis" },
  series: kinds.map((name) => ({ type, name, data: rows.map((row) => row[name]) }))
})

/** Each chart of ours, and the same data in the fewest words of the library that draws it. */
const charts: Readonly<Record<string, readonly [ours: () => ReactNode, bare: ChartOption]>> = {
  lines: [
    () => <SivoLineChart data={days} xAxis="day" yAxisKeys={kinds} />,
    cartesian("line", days)
  ],
  bars: [
    () => <SivoBarChart data={month} xAxis="day" yAxisKeys={kinds} />,
    cartesian("bar", month)
  ],
  pie: [
    () => <SivoPieChart data={shares} />,
    { tooltip: {}, series: [{ type: "pie", data: shares }] }
  ],
  funnel: [
    () => <SivoFunnelChart data={shares} />,
    { tooltip: {}, series: [{ type: "funnel", data: shares }] }
  ],
  treemap: [
    () => <SivoTreemapChart data={shares} />,
    { tooltip: {}, series: [{ type: "treemap", data: shares }] }
  ],
  histogram: [
    () => <SivoHistogramChart values={weights} />,
    {
      xAxis: { type: "category", data: shares.map(({ name }) => name) },
      yAxis: { type: "value" },
      tooltip: { trigger: "axis" },
      series: [{ type: "bar", data: shares.map(({ value }) => value) }]
    }
  ],
  boxes: [
    () => <SivoBoxPlotChart data={groups} />,
    {
      xAxis: { type: "category", data: kinds },
      yAxis: { type: "value" },
      tooltip: {},
      series: [{ type: "boxplot", data: kinds.map(() => [440, 452, 480, 508, 520]) }]
    }
  ]
}

const root = createRoot(document.getElementById("root")!)
/**
 * `flushSync` has React finish before this returns; otherwise the frames awaited next could pass
 * before the charts are in the page.
 */
const show = (content: ReactNode): void =>
  flushSync(() =>
    root.render(
      <EnglishTexts>
        <SivoProvider themeStore={{ subscribe: () => () => {}, get: () => "light", set: () => {} }}>
          {content}
        </SivoProvider>
      </EnglishTexts>
    )
  )
/**
 * The callback runs before its frame is painted, so it takes a second one to be past the first
 * paint.
 */
const nextFrame = () => new Promise(requestAnimationFrame)

async function drawOurs(kind: string): Promise<void> {
  // A name that is not a key of `charts` throws here.
  const draw = charts[kind]![0]
  show(Array.from({ length: CHARTS }, (_, index) => <div key={index}>{draw()}</div>))
  await nextFrame()
  await nextFrame()
  // Unmounts the charts, so that the next call begins with an empty root.
  show(null)
}

async function drawBare(kind: string): Promise<void> {
  const places = Array.from({ length: CHARTS }, () => {
    const place = document.body.appendChild(document.createElement("div"))
    // An empty `div` has no height of its own; the same 288 goes to `createChart` below.
    place.style.height = "288px"
    return place
  })
  const drawn = places.map((place): Chart => {
    const chart = createChart(place, place.clientWidth, 288)
    // Without animation the chart is not still moving when the frames are over. The kind's option
    // is spread last and would win if it set `animation` itself.
    chart.setOption({ animation: false, ...charts[kind]![1] })
    return chart
  })
  await nextFrame()
  await nextFrame()
  // Disposes while the elements are still in the page; removing the elements alone would leave the
  // charts undisposed.
  for (const chart of drawn) chart.dispose()
  for (const place of places) place.remove()
}

Object.assign(globalThis, { drawOurs, drawBare })
