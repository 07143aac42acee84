/*
 * Compares the start to first paint of an app with twenty bots and one with a single bot. Both are
 * prepared while the module loads and then ended, and measureStart ends the app again, so each run
 * starts one that is not running.
 */
import { OSKA_BOT_ID } from "#shared/records/bots/botIds.ts"
import type { Bench } from "../scripts/measure.ts"
import { botClient } from "./driver/botClient.ts"
import { firstPaint } from "./driver/firstPaint.ts"
import { KeyRing } from "./driver/KeyRing.ts"
import { OskaApp } from "./driver/OskaApp.ts"

const MOST_BOTS = 20

/** Somebody with as many bots as anybody can have, or with none besides the chief. */
async function install(count: number): Promise<OskaApp> {
  const app = await OskaApp.install()
  if (KeyRing.isAvailable) Object.assign(app.environment, (await KeyRing.start()).environment)
  await app.startSignedIn("--headless")
  const bots = botClient(await app.window.page())
  const { kivets } = await bots.kivets.list.query()
  for (const { botId } of kivets) {
    // With a count of 1 all but the chief go, and the loop below has nothing to add. With 20 none
    // goes, and it fills up: from 5 bots, the places 5 to 19 are hired.
    if (count === 1 && botId !== OSKA_BOT_ID) await bots.kivets.archive.mutate({ botId })
  }
  for (let place = kivets.length; place < count; place += 1) {
    await bots.kivets.hire.mutate({
      name: `Bot ${place}`,
      role: "Watches prices",
      assignment: "Watch our prices",
      idempotencyKey: String(place)
    })
  }
  await app.end()
  return app
}

const busy = await install(MOST_BOTS)
const calm = await install(1)

async function measureStart(app: OskaApp): Promise<number> {
  const begin = Date.now()
  await app.start("--headless")
  // The time of the paint has to be on the clock of Date.now(), since the beginning is subtracted
  // from it.
  const painted = await firstPaint(await app.window.page())
  await app.end()
  return painted - begin
}

export default [
  {
    name: `start to first paint with ${MOST_BOTS} bots`,
    measure: () => measureStart(busy),
    limit: { times: 1.1, of: () => measureStart(calm) }
  }
] satisfies Bench[]
