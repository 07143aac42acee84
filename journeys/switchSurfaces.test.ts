import { expect } from "vitest"
import { journey } from "./driver/journey.ts"

journey("switch surfaces, go back and forward, widen the sidebar: it stays so", async ({ app }) => {
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  await page.setViewportSize({ width: 1280, height: 800 })
  const isAt = (path: string) => expect.poll(() => app.window.path()).toBe(path)
  await page.getByRole("tab", { name: "Chat" }).click()
  await isAt("/chat")
  await page.getByRole("button", { name: "Go back" }).click()
  await isAt("/work")
  await page.getByRole("button", { name: "Go forward" }).click()
  await isAt("/chat")
  await page.keyboard.press("Control+Shift+1")
  await isAt("/work")
  await page.keyboard.press("Alt+ArrowLeft")
  await isAt("/chat")

  // A page of no surface is no place to come back to.
  await page.getByRole("button", { name: "Nora Lindqvist" }).click()
  await page.getByRole("link", { name: "Libraries" }).click()
  await isAt("/libraries")
  await page.getByRole("tab", { name: "Code" }).click()
  await isAt("/code")
  await page.getByRole("tab", { name: "Chat" }).click()
  await isAt("/chat")

  const edge = page.getByRole("separator", { name: "Width of the sidebar" })
  const width = Number(await edge.getAttribute("aria-valuenow"))
  await edge.focus()
  await page.keyboard.press("Shift+ArrowRight")
  await expect.poll(() => edge.getAttribute("aria-valuenow")).toBe(String(width + 32))

  expect(app.log()).toContain("product_surface.tab.clicked")

  await app.end()
  await app.startSignedIn("--headless")
  await isAt("/chat")
  const after = await app.window.page()
  await after.setViewportSize({ width: 1280, height: 800 })
  const edgeAfter = after.getByRole("separator", { name: "Width of the sidebar" })
  await expect.poll(() => edgeAfter.getAttribute("aria-valuenow")).toBe(String(width + 32))
})
