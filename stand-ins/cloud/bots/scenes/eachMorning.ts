/*
 * Plays one run of a routine in two steps. The first wakes the bot and shows it at work, the
 * second sets it to rest with a report. Both look the schedule up by the id in the scene's memory
 * and ask whether it is Monday in its time zone. Only then are prices written down and a notice
 * left.
 */
import { botTools } from "#shared/records/bots/botTools.ts"
import { wakingEvent } from "#shared/records/bots/threadEvents.ts"
import type { Scene } from "./Scene.ts"

/** A routine: most mornings nothing is new, on Mondays there is a report. */
export const eachMorning: Scene = {
  name: "eachMorning",
  steps: {
    begin(bot, { memory }) {
      const schedule = bot.state.schedules.find(({ id }) => id === memory["scheduleId"])
      // The schedule may not be found; then this name and the time zone UTC are used.
      const name = schedule?.name ?? schedule?.title ?? "Each morning"
      const isMonday = isMondayFor(bot.now, schedule?.timeZone)
      bot.wake({
        events: [wakingEvent({ type: "schedule_fired", name })],
        does(turn) {
          turn.wait(4000)
          if (!isMonday) return turn.say("Nothing new.")
          const { botId } = bot.bot
          // The turn only tells of the saving. The document itself is written by bot.save in the
          // step "finish".
          return turn.call(botTools.saveDocument, saved(botId)).say(weekly(botId))
        }
      })
      bot.changeThread(bot.state.orchestrator.id, {
        status: "working",
        statusDetail: "Looks what is new at the market"
      })
      // The turn waits four seconds, so nine leave it time to speak before the thread goes idle.
      return { step: "finish", afterMs: 9000 }
    },
    finish(bot, { memory }) {
      const schedule = bot.state.schedules.find(({ id }) => id === memory["scheduleId"])
      const isMonday = isMondayFor(bot.now, schedule?.timeZone)
      bot.changeThread(bot.state.orchestrator.id, {
        status: "idle",
        statusDetail: null,
        lastReport: { headline: isMonday ? "Prices of the week are written down" : "Nothing new" }
      })
      if (isMonday) {
        // The document is saved while the notice is put together, so the notice can point to it.
        bot.ask({
          kind: "notice",
          text: "The prices of the week are written down. Cod is 12 % dearer than last Monday.",
          document: bot.save("prices.md", pricesOfWeek(bot.now)),
          aboutThreadId: bot.state.orchestrator.id
        })
      }
      return null
    }
  }
}

/**
 * The day depends on the zone: Sunday 23:30 in UTC is already Monday 00:30 in Berlin in winter.
 * The fixed locale makes sure that the day reads "Mon".
 */
const isMondayFor = (at: number, timeZone = "UTC"): boolean =>
  new Date(at).toLocaleDateString("en", { weekday: "short", timeZone }) === "Mon"

/**
 * The path stands in a query here, hence %2F for its slashes. It has to be the same path that
 * saved gives.
 */
const weekly = (botId: string): string =>
  `The [prices of the week](/bots/${botId}?document=bots%2F${botId}%2Fprices.md) are written down. Cod is 12 % dearer than last Monday, herring costs the same.`

function saved(botId: string) {
  const path = `bots/${botId}/prices.md`
  return { input: { path }, gives: JSON.stringify({ path }) }
}

/**
 * The heading takes the first ten characters of the ISO time, which are the day in UTC.
 */
export const pricesOfWeek = (at: number): string =>
  [
    `# Prices, ${new Date(at).toISOString().slice(0, 10)}`,
    "",
    "| Fish | Euros a kilo |",
    "| --- | --- |",
    "| Cod | 14.50 |",
    "| Herring | 4.20 |",
    "| Shrimps | 18.00 |",
    ""
  ].join("\n")
