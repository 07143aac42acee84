import { setTimeout } from "node:timers/promises"
import { expect } from "vitest"
import { journey } from "./driver/journey.ts"

/** What the user did last may be lost with a process; what is older is not. */
const aSecond = 1000
/** Without a display the screen is 800 by 600. */
const place = { left: 90, top: 60, width: 640, height: 480 }

journey.for(["page", "browser"] as const)(
  "lose the %s: the window comes back by itself, where it was",
  async (lost, { app }) => {
    await app.startSignedIn("--headless", "wendle://code/project/session")
    await app.window.isAt("/code/project/session")
    await app.window.moveTo(place)
    await setTimeout(aSecond)
    await app.kill(lost)
    await app.window.isAt("/code/project/session")
    await app.window.isShown()
    expect(await app.window.place()).toEqual(place)
  }
)

journey(
  "lose the main process: the next start is clean, and the window is where it was",
  async ({ app }) => {
    await app.startSignedIn("--headless")
    await app.window.moveTo(place)
    await setTimeout(aSecond)
    await app.kill("main process")
    await app.startSignedIn("--headless")
    expect(await app.window.place()).toEqual(place)
  }
)
