import { journey } from "./driver/journey.ts"

journey("listen to an answer while it arrives, and silence it", async ({ app }) => {
  await app.startSignedIn("--headless")
  await (await app.cloud()).answerAtOnce()
  const page = await app.window.page()
  await page.getByRole("textbox", { name: "Message" }).fill("How cold should the cold room be?")
  await page.keyboard.press("Enter")
  const read = page.getByRole("button", { name: "Read aloud" })
  await read.click()
  // Not busy any more: sound comes out.
  await page.locator('button[aria-label="Pause"]:not([aria-busy])').waitFor()
  await page.getByRole("button", { name: "Speed: 1×" }).click()
  await page.getByRole("button", { name: "Speed: 1.25×" }).waitFor()
  await page.getByRole("button", { name: "Stop reading" }).click()
  await read.waitFor()
})
