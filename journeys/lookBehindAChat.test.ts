import { expect } from "vitest"
import { journey } from "./driver/journey.ts"

journey("look behind a chat, and see which part of its request is heavy", async ({ app }) => {
  await app.startSignedIn("--headless", "wendle://chat")
  const page = await app.window.page()
  await page.getByRole("textbox").first().fill("How long is a nautical mile?")
  await page.keyboard.press("Enter")
  const open = async (): Promise<void> => {
    await page.getByRole("heading", { level: 1 }).getByRole("button").click()
    await page.getByRole("menuitem", { name: "Look behind the chat" }).click()
  }
  await open()
  const panel = page.getByRole("complementary", { name: "Behind the chat" })
  const question = panel.getByRole("listitem").filter({ hasText: "nautical mile" })
  await question.click()
  await question.getByTitle(/^tokens: \d+ · \d+% of message/).waitFor()
  await panel.getByRole("treeitem", { name: "workspace" }).waitFor()
  await panel.getByRole("button", { name: "Close" }).click()
  await expect.poll(() => panel.count()).toBe(0)
  await open()
  await panel.getByRole("searchbox").or(panel.getByRole("textbox")).fill("region")
  await panel.getByText("north").waitFor()
  expect(await panel.getByText("answersByScript").count()).toBe(0)
})
