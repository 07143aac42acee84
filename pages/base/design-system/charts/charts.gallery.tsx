/*
 * Supplies the gallery with examples of charts, each a title and a function that draws one chart.
 * The data stands at the top of the module, so a chart gets the same arrays at each drawing, and
 * several examples share a set: the milk rows feed bars, lines, a radar and combined charts. The
 * sets are chosen for what is hard to draw, such as a gap, values below zero, long names and a sum
 * without a value.
 */
import type { GallerySection } from "../gallery/GallerySection.ts"
import { SivoBarChart } from "./cartesian/SivoBarChart.tsx"
import { SivoCombinedChart } from "./cartesian/SivoCombinedChart.tsx"
import { SivoLineChart } from "./cartesian/SivoLineChart.tsx"
import { SivoScatterChart } from "./cartesian/SivoScatterChart.tsx"
import { SivoBoxPlotChart } from "./distributions/SivoBoxPlotChart.tsx"
import { SivoHistogramChart } from "./distributions/SivoHistogramChart.tsx"
import { SivoStockChart } from "./prices/SivoStockChart.tsx"
import { SivoRadarChart } from "./radar/SivoRadarChart.tsx"
import { SivoFunnelChart } from "./shares/SivoFunnelChart.tsx"
import { SivoPieChart } from "./shares/SivoPieChart.tsx"
import { SivoWaterfallChart } from "./steps/SivoWaterfallChart.tsx"
import { SivoTreemapChart } from "./treemap/SivoTreemapChart.tsx"

const months = ["01", "02", "03", "04", "05", "06", "07", "08", "09", "10", "11", "12"]
/**
 * May, at index 4, has no cow’s milk, so the charts show what they do with a gap. The waves give
 * the same figures each time, cow’s milk between 500 and 1,100.
 */
const milk = months.map((month, index) => ({
  month: `2025-${month}`,
  "Cow’s milk": index === 4 ? null : 800 + 300 * Math.sin(index / 2),
  "Goat’s milk": 300 + 120 * Math.cos(index / 3),
  Whey: 90 + index * 12
}))
const kinds = ["Cow’s milk", "Goat’s milk", "Whey"]
const twoKinds = ["Cow’s milk", "Goat’s milk"]
/**
 * Above the highest cow’s milk, about 1,099, so the line is in view only if the axis reaches past
 * the data.
 */
const goal = [{ value: 1200 }]
/**
 * Rises and falls together put bars on both sides of zero, and the last name is too long for a
 * narrow label.
 */
const stalls = [
  { stall: "Harbour", change: 12.5 },
  { stall: "Market square", change: -8 },
  { stall: "Station", change: 3.25 },
  { stall: "Kirkegata beside the old cinema", change: -1 }
]
const change = ["change"]
const shares = [
  { id: "f", name: "Fjellost", value: 420 },
  { id: "b", name: "Brunost", value: 260 },
  { id: "g", name: "Gamalost", value: 95 },
  { id: "s", name: "A cheese whose name is longer than most", value: 30 }
]
const steps = [
  { name: "Came in", value: 1240 },
  { name: "Tasted", value: 610 },
  { name: "Bought", value: 285 },
  { name: "Came back", value: 96 }
]
/**
 * Computed, not random, so the figures look the same each time. The waves and the remainder keep
 * each weight from 415 (480 − 40 − 25) to 555 (480 + 40 + 25 + 10).
 */
const weights = Array.from({ length: 300 }, (_, index) => {
  return 480 + 40 * Math.sin(index * 1.7) + 25 * Math.cos(index * 0.37) + (index % 11)
})
/**
 * 690 lies well above the 555 that the weights can reach, so the cellar has one value far out.
 */
const ripening = [
  { name: "Cellar", values: [...weights.slice(0, 60), 690] },
  { name: "Cold room", values: weights.slice(60, 140).map((value) => value - 30) },
  { name: "Loft", values: weights.slice(140, 200).map((value) => value * 1.1) }
]
/**
 * Two groups with children stand beside one entry that has a value itself, so both forms are drawn
 * at the same level.
 */
const store = [
  { name: "Hard", children: shares.slice(0, 2).map(({ name, value }) => ({ name, value })) },
  { name: "Blue", children: [{ name: "Gamalost", value: 95 }] },
  { name: "Fresh", value: 140 }
]

/**
 * Only cow’s milk, at index 0, is drawn as bars on the first axis. The other two are lines on the
 * second, which has a scale of its own.
 */
const combined = kinds.map((key, at) => ({
  key,
  kind: at === 0 ? ("bar" as const) : ("line" as const),
  isOnSecondAxis: at > 0
}))
const stacked = kinds.map((key) => ({ key, kind: "bar" as const, stacking: "stacked" as const }))
const tasks = [
  { task: "Paint the stall", begins: 20_089, lasts: 4 },
  { task: "Order labels", begins: 20_091, lasts: 9 }
]
/**
 * The order matters: `lasts` is stacked on `begins`, so the second part of a bar runs from start
 * to end, for the stall from 20,089 to 20,093.
 */
const plan = [
  { key: "begins", kind: "bar", stacking: "stacked", areDays: true },
  { key: "lasts", kind: "bar", stacking: "stacked", unit: "d" }
] as const
/**
 * One cloud rises with the weight, the other falls from 40 to 21 by its index, so the two can be
 * told apart.
 */
const wheels = [
  { name: "Fjellost", points: weights.slice(0, 30).map((x, at) => ({ x, y: x / 20 + (at % 7) })) },
  { name: "Gamalost", points: weights.slice(30, 50).map((x, at) => ({ x, y: 40 - at })) }
]
const prices = [
  { name: "Monday", open: 10, high: 14, low: 9, close: 13, volume: 900 },
  { name: "Tuesday", open: 13, high: 15, low: 11, close: 12, volume: 640 },
  { name: "Wednesday", open: 12, high: 18, low: 12, close: 17, volume: 1210 }
]
/**
 * Autumn is a total without a value, so it shows the sum so far: 120 + 80 − 130 = 70.
 */
const sums = [
  { name: "Spring", value: 120, isTotal: true },
  { name: "Made", value: 80, isTotal: false },
  { name: "Sold", value: -130, isTotal: false },
  { name: "Autumn", isTotal: true }
]

/**
 * Each example is a function, so no chart is made until the gallery asks for it. `satisfies`
 * checks the shape and still keeps the exact titles as keys.
 */
export default {
  title: "Charts",
  examples: {
    "Bars, stacked": () => (
      <SivoBarChart
        title="Litres a month"
        data={milk}
        xAxis="month"
        yAxisKeys={kinds}
        stacking="stacked"
      />
    ),
    "Bars below zero": () => (
      <SivoBarChart data={stalls} xAxis="stall" yAxisKeys={change} unit="%" />
    ),
    "Lines with a goal": () => (
      <SivoLineChart
        title="Litres a month"
        data={milk}
        xAxis="month"
        yAxisKeys={twoKinds}
        referenceLines={goal}
      />
    ),
    Pie: () => <SivoPieChart title="Sold last week" data={shares} unit="kg" />,
    Donut: () => <SivoPieChart title="Sold last week" data={shares} shape="donut" />,
    Funnel: () => <SivoFunnelChart title="Saturday at the stall" data={steps} />,
    Histogram: () => <SivoHistogramChart title="Weight of a wheel" values={weights} />,
    "Box plot": () => <SivoBoxPlotChart title="Where wheels ripen" data={ripening} />,
    Treemap: () => <SivoTreemapChart title="In the store" data={store} />,
    Combined: () => (
      <SivoCombinedChart title="Litres and wheels" data={milk} xAxis="month" series={combined} />
    ),
    "Bars that lie": () => (
      <SivoCombinedChart
        title="Litres a month"
        data={milk}
        xAxis="month"
        series={stacked}
        isLying
      />
    ),
    "Bars over days": () => (
      <SivoCombinedChart title="Until the market" data={tasks} xAxis="task" series={plan} isLying />
    ),
    Scatter: () => <SivoScatterChart title="Weight and price" data={wheels} />,
    Radar: () => (
      <SivoRadarChart title="Litres a month" data={milk} xAxis="month" yAxisKeys={kinds} />
    ),
    Stock: () => <SivoStockChart title="Price of milk" data={prices} />,
    Waterfall: () => <SivoWaterfallChart title="From spring to autumn" data={sums} />
  }
} satisfies GallerySection
