import { expect } from "vitest"
import { journey } from "./driver/journey.ts"

journey("ask the first question and read the whole answer", async ({ app }) => {
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  await page
    .getByRole("textbox", { name: "Message" })
    .fill("How long does the cold room stay cold?")
  await page.keyboard.press("Enter")
  await page.getByText("How long does the cold room stay cold?").waitFor()
  await expect.poll(() => app.window.path()).toMatch(/^\/work\/.+/)
  await page.getByRole("button", { name: "Stop" }).waitFor({ state: "hidden", timeout: 50_000 })
  await page.screenshot({ path: "/tmp/oska/conv1.png" })
})
