import { chromium } from "playwright"
import type { Bench } from "#scripts/measure.ts"
import { bundleScript } from "#scripts/scriptText.ts"
import { findBrowser } from "../../../../desktop-shell/browser/findBrowser.ts"
import type { SnapshotPayload } from "../in-page/messages.ts"

const browser = await chromium.launch({ executablePath: findBrowser() ?? "chromium" })
process.once("exit", () => void browser.close())
const { code } = await bundleScript("main/panels/agent-browser/in-page/pageScripts.ts")

/** With room for all of it: otherwise a large page would take no longer than a small one. */
const payload: SnapshotPayload = {
  interactiveOnly: false,
  viewportOnly: false,
  maxChars: 100_000_000,
  snapshotId: "s1-0",
  maxNodes: 1_000_000,
  maxGenerations: 1
}

async function openList(elements: number): Promise<() => Promise<number>> {
  const page = await browser.newPage()
  const entry = `<li><a href="/one">One</a> of <b>many</b><label>Name <input></label></li>`
  await page.setContent(`<ul>${entry.repeat(elements / 5)}</ul>`)
  await page.evaluate(code)
  return () =>
    page.evaluate(`(() => {
      const start = performance.now()
      script.extractIsolatedPageSnapshot(${JSON.stringify(payload)})
      return performance.now() - start
    })()`)
}

export default [
  {
    name: "a snapshot of 20,000 elements, against one of 10,000",
    measure: await openList(20_000),
    limit: { times: 2.5, of: await openList(10_000) }
  }
] satisfies Bench[]
