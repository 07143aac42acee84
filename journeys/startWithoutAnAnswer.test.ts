import { journey } from "./driver/journey.ts"
import { KeyRing } from "./driver/KeyRing.ts"
import type { OskaApp } from "./driver/OskaApp.ts"

const anHour = 60 * 60_000

/** A narrow window hides it. */
const showSidebar = async (app: OskaApp) =>
  (await app.window.page()).setViewportSize({ width: 1280, height: 800 })

journey.skipIf(!KeyRing.isAvailable)(
  "start signed in while the service is silent: the chats are there, and a word on what is missing",
  async ({ app }) => {
    const keyRing = await KeyRing.start()
    Object.assign(app.environment, keyRing.environment)
    await app.startSignedIn("--headless")
    await showSidebar(app)
    await app.window.shows("Monday briefing")
    await app.end()
    const cloud = await app.cloud()
    await cloud.disturb({ delayMs: anHour })
    await app.start("--headless")
    await showSidebar(app)
    await app.window.shows("Monday briefing")
    const notice = (await app.window.page()).getByText("The service does not answer")
    await notice.waitFor()
    await cloud.disturb({})
    await notice.waitFor({ state: "detached" })
    await app.end()
    await keyRing.stop()
  }
)

journey(
  "sign in while the service takes long: it says so until the form comes",
  async ({ app }) => {
    const cloud = await app.cloud()
    await cloud.disturb({ delayMs: 8000 })
    await app.start("--headless")
    await app.window.shows("The service has not answered yet.")
    await app.window.shows("Use the address your team knows you by.")
  }
)
