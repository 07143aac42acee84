/*
 * Mounts charts in a real browser and checks what only shows there: keys that lead through the
 * points, what is said of them, the cells of the table, and the space a chart takes. The canvas
 * comes some time after mounting, so tests that need it poll for it first.
 */
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import messages from "#shared/i18n/texts/design-system/en.json"
import { mount } from "../gallery/mount.tsx"
import { SivoTextsContext } from "../texts/useUiTranslations.ts"
import { SivoBarChart } from "./cartesian/SivoBarChart.tsx"
import { SivoLineChart } from "./cartesian/SivoLineChart.tsx"
import { SivoChartFrame } from "./renderer/SivoChartFrame.tsx"

const data = [
  { month: "2025-01", Milk: 5, Whey: 2 },
  { month: "2025-02", Whey: 3 },
  { month: "2025-03", Milk: 9, Whey: 4 }
]
const keys = ["Milk", "Whey"]

it("leads the keys through a chart, and says each point", async () => {
  await mount(
    <div style={{ width: 500 }}>
      <SivoLineChart title="Litres" data={data} xAxis="month" yAxisKeys={keys} unit="l" />
    </div>
  )
  const chart = page.getByRole("application", { name: "Litres" })
  await expect.element(chart).toBeVisible()
  // The wrapper sets only a width, so the drawing gets a height here, before the canvas is waited
  // for.
  chart.element().querySelector("div")!.style.height = "200px"
  await expect.poll(() => chart.element().querySelector("canvas")).not.toBeNull()
  ;(chart.element() as HTMLElement).focus()
  // The first arrow lands on January, the second on February.
  await userEvent.keyboard("{ArrowRight}{ArrowRight}")
  const spoken = chart.getByRole("status")
  // February has no milk, so the value is worked out and marked with ≈. It goes by time, 31 days
  // of 59: 5 + 4 × 31 / 59 is about 7.1, where halfway would be 7.
  await expect.element(spoken).toHaveTextContent("Feb 2025, Milk, ≈ 7.1 l")
  await userEvent.keyboard("{ArrowDown}{End}")
  await expect.element(spoken).toHaveTextContent("Mar 2025, Whey, 4 l")
  await expect.element(page.getByRole("cell", { name: "9 l" })).toBeInTheDocument()
})

it("reads and writes numbers as the page's language does", async () => {
  const rows = [
    { month: "Mai", rent: "1.234 €" },
    { month: "Juni", rent: 1250.5 }
  ]
  await mount(
    <SivoTextsContext value={{ messages, locale: "de" }}>
      <SivoBarChart data={rows} xAxis="month" yAxisKeys={["rent"]} unit="EUR" />
    </SivoTextsContext>
  )
  // In German the point parts thousands, so the text "1.234 €" is read as 1234, not as a little
  // over 1.
  await expect.element(page.getByRole("cell", { name: "€1.234" })).toBeInTheDocument()
  await expect.element(page.getByRole("cell", { name: "€1.250,5" })).toBeInTheDocument()
})

// The same extremes as in the test of ticks, here through the whole chart: a canvas shows that
// drawing got past them.
it.each([
  ["almost the same", [0.3, 0.300_000_000_000_000_04]],
  ["further apart than numbers go", [-1e308, 1e308]]
])("draws values that are %s, and goes on", async (_, [first, second]) => {
  const rows = [
    { month: "2025-01", Milk: first },
    { month: "2025-02", Milk: second }
  ]
  await mount(<SivoLineChart title="Litres" data={rows} xAxis="month" yAxisKeys={["Milk"]} />)
  const chart = page.getByRole("application", { name: "Litres" })
  await expect.poll(() => chart.element().querySelector("canvas")).not.toBeNull()
})

it("fills the element it stands in, under its title", async () => {
  await mount(
    <div style={{ width: 300, height: 180 }}>
      <SivoChartFrame>
        <SivoBarChart title="Litres" data={data} xAxis="month" yAxisKeys={keys} />
      </SivoChartFrame>
    </div>
  )
  const chart = page.getByRole("application", { name: "Litres" })
  await expect.poll(() => chart.element().querySelector("canvas")).not.toBeNull()
  // The figure takes all of the 300 by 180 pixels, title included, and the chart must still get
  // more than 80 of the height.
  const figure = page.getByRole("figure").element().getBoundingClientRect()
  expect([figure.width, figure.height]).toEqual([300, 180])
  expect(chart.element().getBoundingClientRect().height).toBeGreaterThan(80)
})
