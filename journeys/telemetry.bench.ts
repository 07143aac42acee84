import type { Protocol } from "devtools-protocol"
import type { Bench } from "../scripts/measure.ts"
import { OskaApp } from "./driver/OskaApp.ts"
import { ReporterService } from "./driver/ReporterService.ts"

export default [
  {
    name: "telemetry's share of the page's work while a long answer comes",
    measure: shareOfTelemetry,
    unit: "%",
    limit: 2,
    runs: 1
  }
] satisfies readonly Bench[]

/** The scripts that come after the first page hold all that measures and reports. */
const isTelemetry = ({ callFrame }: Protocol.Profiler.ProfileNode): boolean =>
  callFrame.url.includes("/startReporting-")

async function shareOfTelemetry(): Promise<number> {
  const app = await OskaApp.install()
  const reporter = await ReporterService.start()
  Object.assign(app.environment, reporter.environment)
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  await reporter.hasHeard("app.memory")
  const devTools = await page.context().newCDPSession(page)
  await devTools.send("Profiler.enable")
  await devTools.send("Profiler.setSamplingInterval", { interval: 100 })
  await devTools.send("Profiler.start")
  await page.getByRole("textbox", { name: "Message" }).click()
  await page.keyboard.type("Show me long code")
  await page.keyboard.press("Enter")
  await page.getByRole("button", { name: "Stop the answer" }).waitFor()
  await page
    .getByRole("button", { name: "Stop the answer" })
    .waitFor({ state: "hidden", timeout: 120_000 })
  const { profile } = await devTools.send("Profiler.stop")
  await app.remove()
  await reporter.remove()
  return shareOf(profile)
}

/** In per cent of the time in which the page did anything. */
function shareOf({ nodes, samples = [] }: Protocol.Profiler.Profile): number {
  const byId = new Map(nodes.map((node) => [node.id, node]))
  const resting = new Set(["(idle)", "(program)"])
  let busy = 0
  let own = 0
  for (const sample of samples) {
    const node = byId.get(sample)
    if (!node || resting.has(node.callFrame.functionName)) continue
    busy++
    if (isTelemetry(node)) own++
  }
  return (100 * own) / busy
}
