/*
 * Draws eight line and bar charts in a browser and saves a screenshot for somebody to look at. The
 * only check is that eight canvases appear; nothing compares the picture.
 */
import { expect, it } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../gallery/mount.tsx"
import { SivoBarChart } from "./cartesian/SivoBarChart.tsx"
import { SivoLineChart } from "./cartesian/SivoLineChart.tsx"

/**
 * Hourly rows from 1 March 00:00 to 4 March 07:00, with a peak at each midnight. The day has one
 * digit after the 0, so more than nine days would give broken dates.
 */
const hours = Array.from({ length: 80 }, (_, i) => ({
  x: `2025-03-0${1 + Math.floor(i / 24)}T${String(i % 24).padStart(2, "0")}:00`,
  y: i % 24 === 0 ? 5 : 1
}))
const days = (n: number, step: number) => Array.from({ length: n }, (_, i) => ({
  x: new Date(Date.UTC(2023, 0, 1 + i * step)).toISOString().slice(0, 10), y: i % 3 }))
it("looks", async () => {
  await page.viewport(1000, 1750)
  const y = ["y"]
  const ab = ["a", "b", "c"]
  const shares = Array.from({ length: 6 }, (_, i) => ({ x: `2025-0${i + 1}-01`, a: i + 1, b: -3.3, c: 7.7 }))
  await mount(
    <div style={{ width: 900, display: "grid", gridTemplateColumns: "1fr 1fr", gap: 16 }}>
      <SivoLineChart title={new Date(0).toString()} data={hours} xAxis="x" yAxisKeys={y} />
      <SivoLineChart title="one day" data={hours.slice(0, 36)} xAxis="x" yAxisKeys={y} />
      <SivoLineChart title="days" data={days(5, 1)} xAxis="x" yAxisKeys={y} />
      <SivoLineChart title="weeks" data={days(60, 7)} xAxis="x" yAxisKeys={y} />
      <SivoLineChart title="years" data={days(60, 70)} xAxis="x" yAxisKeys={y} />
      <SivoLineChart title="far" data={[{ x: "0001-01-01", y: 1 }, { x: "9999-01-01", y: 2 }]} xAxis="x" yAxisKeys={y} />
      <SivoBarChart title="shares" data={shares} xAxis="x" yAxisKeys={ab} stacking="percentage" />
      <SivoBarChart title="hours" data={hours} xAxis="x" yAxisKeys={y} />
    </div>
  )
  // One canvas for each chart: whoever adds a chart above changes the 8, too.
  await expect.poll(() => document.querySelectorAll("canvas").length, { timeout: 10000 }).toBe(8)
  // A canvas may be there before its drawing is finished.
  await new Promise((done) => setTimeout(done, 1000))
  await page.screenshot({ path: "./look.png" })
})
