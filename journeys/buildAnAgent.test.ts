/*
 * Builds an agent as one user, shares it with a colleague, then signs in as that colleague to open
 * it and chat with it. The account's agents page is the start for both users. The instruction to
 * begin with “Ahoy!” is what later proves that the answer came from this agent.
 */
import { expect } from "vitest"
import { journey } from "./driver/journey.ts"
import { openAccountPage } from "./driver/openAccountPage.ts"

/**
 * Found again in the shared link and, through its last word, by typing “/skipper” in the chat.
 */
const name = "Harbour skipper"

journey("build an agent, share it, and let a colleague use it", async ({ app }) => {
  await app.startSignedIn("--headless")
  const page = await openAccountPage(app, "Agents")
  await page.getByRole("button", { name: "New agent" }).click()
  await page.getByRole("textbox", { name: "Name", exact: true }).fill(name)
  await page.getByRole("textbox", { name: "Instructions" }).fill("Begin every answer with “Ahoy!”")
  await page.getByRole("button", { name: "Add people and groups" }).click()
  await page.getByPlaceholder("Search by name").fill("idris")
  await page.getByRole("option", { name: /^Idris Okafor/ }).click()
  await page.getByRole("button", { name: "1 other person or group has access" }).waitFor()
  // The sign-out follows at once, so the agent has to be stored by now.
  await page.getByText("Saved", { exact: true }).waitFor()

  await app.signOut()
  await (await app.signInScreen()).signInAsColleague()
  await openAccountPage(app, "Agents")
  await page.getByRole("link", { name: new RegExp(`^Shared with you.*${name}`) }).click()
  await page.getByText("Only those who may edit this agent can change it").waitFor()
  // A count does not wait. The notice awaited above shows that the page is there, so zero means
  // absent and not merely late.
  expect(await page.getByRole("textbox", { name: "Name", exact: true }).count()).toBe(0)
  expect(await page.getByRole("heading", { name: "Sharing" }).count()).toBe(0)

  await page.getByRole("tab", { name: "Chat", exact: true }).click()
  await page.getByRole("button", { name: "New chat" }).click()
  await app.window.isAt("/chat")
  // It tells newcomers of the other surface.
  await page.getByRole("dialog").getByRole("button", { name: "Close" }).click()
  const message = page.getByRole("textbox", { name: "Message" })
  // Typed key by key, so the field sees the slash and the letters as they come and can offer its
  // options.
  await message.pressSequentially("/skipper")
  await page.getByRole("option", { name: new RegExp(name) }).click()
  await page.keyboard.insertText("How long does an open soft cheese keep?")
  await page.keyboard.press("Enter")
  const answer = page.getByRole("article", { name: "Assistant" })
  await answer.getByText("Ahoy!").last().waitFor()
  await answer.getByText("About a week").last().waitFor()
})
