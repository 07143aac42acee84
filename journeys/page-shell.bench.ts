import type { Page } from "playwright"
import type { Bench } from "../scripts/measure.ts"
import { OskaApp } from "./driver/OskaApp.ts"

const app = await OskaApp.install()

export default [
  {
    name: "a switch between chat and work until its paint, both loaded",
    measure: switchSurface,
    limit: 100,
    runs: 20
  }
] satisfies Bench[]

let opened: Promise<Page> | undefined

async function openApp(): Promise<Page> {
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  // Wide enough for the sidebar.
  await page.setViewportSize({ width: 1280, height: 800 })
  await page.getByRole("textbox", { name: "Message" }).waitFor()
  return page
}

/** From the press on the other tab until its page, with the composer in it, is on the screen. */
async function switchSurface(): Promise<number> {
  const page = await (opened ??= openApp())
  return page.getByRole("tab", { selected: false, name: /^(Chat|Work)$/ }).evaluate(async (tab) => {
    const oldField = document.querySelector("[role=textbox]")
    let field = oldField
    const start = performance.now()
    ;(tab as HTMLElement).click()
    while (!field || field === oldField) {
      await new Promise(requestAnimationFrame)
      field = document.querySelector("[role=textbox]")
    }
    // The frame that comes next is the one that shows it.
    await new Promise(requestAnimationFrame)
    return performance.now() - start
  })
}
