import { writeFileSync } from "node:fs"
import { join } from "node:path"
import { expect } from "vitest"
import { codeClient } from "./driver/CodeClient.ts"
import { journey } from "./driver/journey.ts"
import { makeRepository } from "./driver/makeRepository.ts"

journey("watch a server beside its session, and stop it", async ({ app }) => {
  const folder = makeRepository(app)
  writeFileSync(join(folder, "package.json"), `{ "scripts": { "dev": "node serve.js" } }`)
  writeFileSync(
    join(folder, "serve.js"),
    `console.log("http://localhost:1/")\nlet n = 0\nsetInterval(() => console.log("tick " + ++n), 100)`
  )
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  await page.setViewportSize({ width: 1280, height: 860 })
  const streams = new Set<unknown>()
  page.on("request", (request) => {
    if (request.url().includes("followBackgroundProcessOutput")) streams.add(request)
  })
  page.on("requestfinished", (request) => streams.delete(request))
  page.on("requestfailed", (request) => streams.delete(request))

  const code = codeClient(page)
  const { id: projectId } = await code.projects.createLocal.mutate({
    rootPath: folder,
    name: "Notes"
  })
  await code.sessions.create.mutate({
    projectId,
    hostKind: "local",
    idempotencyKey: "journey-1",
    content: [{ type: "text", text: "Start the dev server" }]
  })
  await page.getByRole("tab", { name: "Code" }).click()
  await page.getByText("Start the dev server").first().click()
  const card = page.getByRole("region", { name: "Start npm run dev" })
  // It takes keys once it has the focus.
  await expect.poll(() => card.evaluate((element) => element === document.activeElement)).toBe(true)
  await page.keyboard.press("Enter")

  await page.getByRole("button", { name: "Started npm run dev" }).first().press("Enter")
  const output = page.getByRole("log", { name: "Output" })
  await output.getByText("tick 1").first().waitFor()
  expect(streams.size).toBe(1)
  await page.getByRole("button", { name: "Hide panels" }).click()
  await expect.poll(() => streams.size).toBe(0)
  await page.getByRole("button", { name: "Show panels" }).click()
  await expect.poll(() => streams.size).toBe(1)

  await page.getByRole("tabpanel").getByRole("button", { name: "Stop" }).click()
  await page.getByRole("tabpanel").getByText("Stopped").waitFor()
  await expect.poll(() => streams.size).toBe(0)
})
