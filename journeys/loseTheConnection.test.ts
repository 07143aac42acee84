import { journey } from "./driver/journey.ts"

journey(
  "lose the connection on the way to a chat: it says so, and tries again",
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
    await page.getByRole("button", { name: "Try again" }).click()
    await app.window.shows("What do I need to know this week?")
  }
)
