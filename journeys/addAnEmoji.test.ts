/*
 * Uploads a tiny picture as an emoji, writes its name between colons in a message, and checks that
 * the chat shows the picture. The name comes from the file: "Market day.png" becomes market-day,
 * which names the row in the list and is what the message has to spell.
 */
import { expect } from "vitest"
import { journey } from "./driver/journey.ts"

/** One red point. */
const picture = Buffer.from(
  "iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mP8z8DwHwAFBQIAX8jx0gAAAABJRU5ErkJggg==",
  "base64"
)

journey("add an emoji to the workspace, and write it in a message", async ({ app }) => {
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  await page.setViewportSize({ width: 1280, height: 1000 })
  await page.getByRole("button", { name: /Nora/ }).click()
  await page.getByRole("link", { name: "Emojis" }).click()
  await page.getByRole("button", { name: "Add an emoji" }).click()
  const dialog = page.getByRole("dialog")
  const file = { name: "Market day.png", mimeType: "image/png", buffer: picture }
  await dialog.locator("input[type=file]").setInputFiles(file)
  await dialog.getByRole("button", { name: "Add", exact: true }).click()
  const row = page.getByRole("row", { name: "market-day" })
  await row.waitFor()

  await page.getByRole("button", { name: /New chat/ }).click()
  await page.getByRole("textbox", { name: "Message" }).fill("It is :market-day: today")
  await page.keyboard.press("Enter")
  const shown = page.getByRole("article").getByRole("img", { name: "market-day" }).first()
  await shown.waitFor()
  // An image element can be there though its picture is broken. decode() rejects then, and
  // resolves with undefined for a picture that can be drawn.
  expect(await shown.evaluate((image: HTMLImageElement) => image.decode())).toBeUndefined()
})
