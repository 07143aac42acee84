import { gzipSync } from "node:zlib"
import type { Page } from "playwright"
import { build, mergeConfig, type Plugin, type Rolldown } from "vite"
import { pagesBuild } from "../scripts/buildApp.ts"
import type { Bench } from "../scripts/measure.ts"
import { OskaApp } from "./driver/OskaApp.ts"

const app = await OskaApp.install()
process.once("exit", () => void app.kill("main process"))

export default [
  {
    name: "scripts that the first page waits for, compressed and without texts",
    measure: measureFirstScripts,
    unit: "KB",
    limit: 300,
    runs: 1
  },
  {
    name: "a switch between chat and work until its paint, both loaded",
    measure: switchSurface,
    limit: 100,
    runs: 20
  }
] satisfies Bench[]

const withoutTexts: Plugin = {
  name: "without-texts",
  enforce: "pre",
  load: (id) => (id.endsWith("/en.json") ? "{}" : null)
}

async function measureFirstScripts(): Promise<number> {
  const inMemory = { logLevel: "error", plugins: [withoutTexts], build: { write: false } }
  const { output } = (await build(mergeConfig(pagesBuild, inMemory))) as Rolldown.RolldownOutput
  const chunks = output.filter((file) => file.type === "chunk")
  const first = new Set<Rolldown.OutputChunk>()
  const add = (chunk: Rolldown.OutputChunk | undefined): void => {
    if (!chunk || first.has(chunk)) return
    first.add(chunk)
    for (const name of chunk.imports) add(chunks.find(({ fileName }) => fileName === name))
  }
  add(chunks.find(({ isEntry }) => isEntry))
  add(
    chunks.find(({ facadeModuleId }) =>
      facadeModuleId?.endsWith("/places/chat/page/routePages.tsx")
    )
  )
  return [...first].reduce((sum, { code }) => sum + gzipSync(code).length / 1000, 0)
}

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
