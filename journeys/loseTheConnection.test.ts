import { journey } from "./driver/journey.ts"

journey(
  "lose the connection on the way to a chat: it says so, and shows the chat once it can",
  async ({ app }) => {
    await app.startSignedIn("--headless")
    const page = await app.window.page()
    await page.setViewportSize({ width: 1280, height: 800 })
    const chat = page.getByRole("link", { name: "unread Monday briefing" })
    await chat.waitFor()
    const cloud = await app.cloud()
    await cloud.goAway()
    await chat.click()
    await app.window.shows("Oska cannot reach its service.")
    await cloud.comeBack()
    await page.getByText("What do I need to know this week?").waitFor({ timeout: 40_000 })
  }
)

journey("ask again for a chat whose first question hangs: it comes at once", async ({ app }) => {
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  await page.setViewportSize({ width: 1280, height: 800 })
  const chat = page.getByRole("link", { name: "Interview questions" })
  await chat.waitFor()
  const cloud = await app.cloud()
  await cloud.disturb({ delayMs: 60 * 60_000 })
  await chat.click()
  await page.getByText("The service does not answer").waitFor()
  await cloud.disturb({})
  await page.getByRole("button", { name: "Try again" }).click()
  await page.getByText("Six questions for the interviews").waitFor({ timeout: 10_000 })
})

journey(
  "leave a chat whose message did not get through: its row says so, until it is sent",
  async ({ app }) => {
    await app.startSignedIn("--headless")
    const page = await app.window.page()
    await page.setViewportSize({ width: 1280, height: 800 })
    const chat = page.getByRole("link", { name: /Interview questions/ })
    await chat.click()
    await page.getByText("Six questions for the interviews").waitFor()
    const cloud = await app.cloud()
    await cloud.disturb({ path: "/api/chat/send", status: 503 })
    await page.getByRole("textbox", { name: "Message" }).pressSequentially("A seventh one?")
    await page.keyboard.press("Enter")
    const again = page.getByRole("button", { name: "Try again" })
    await again.waitFor()

    await page.getByRole("button", { name: "New chat" }).click()
    const mark = page.getByRole("img", { name: "A message has not been sent" })
    await mark.waitFor()
    await cloud.disturb({})
    await chat.click()
    await again.click()
    await again.waitFor({ state: "detached" })
    await page.getByRole("button", { name: "New chat" }).click()
    await mark.waitFor({ state: "detached" })
  }
)

journey(
  "write to an agent while the service tells nothing: message and answer are there",
  async ({ app }) => {
    await app.startSignedIn("--headless")
    const page = await app.window.page()
    await page.setViewportSize({ width: 1280, height: 860 })
    await page.getByRole("tab", { name: "Code" }).click()
    const goTo = (name: string) =>
      page.getByRole("navigation", { name: "Sessions" }).getByRole("link", { name }).click()
    await goTo("Tax report for March")
    await page.getByText("march.csv has every order").waitFor()
    await goTo("Order mails land in spam")
    await page.getByText("It works within the hour").waitFor()

    const cloud = await app.cloud()
    await cloud.disturb({ path: "sessions.events", status: 429 })
    await goTo("Tax report for March")
    await page.getByRole("textbox", { name: "Message" }).pressSequentially("And April?")
    await page.keyboard.press("Enter")
    await page.getByRole("article", { name: "Your message" }).getByText("And April?").waitFor()
    await cloud.disturb({})
    await page.getByText("Tell me to go ahead, or what to leave alone.").waitFor()
  }
)
