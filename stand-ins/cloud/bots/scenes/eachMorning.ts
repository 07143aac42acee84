import type { Scene } from "./Scene.ts"

/** A routine: most mornings nothing is new, on Mondays there is a report. */
export const eachMorning: Scene = {
  name: "eachMorning",
  steps: {
    begin(bot) {
      bot.changeThread(bot.state.orchestrator.id, {
        status: "working",
        statusDetail: "Looks what is new at the market"
      })
      return { step: "finish", afterMs: 9000 }
    },
    finish(bot, { memory }) {
      const schedule = bot.state.schedules.find(({ id }) => id === memory["scheduleId"])
      const isMonday =
        new Date(bot.now).toLocaleDateString("en", {
          weekday: "short",
          timeZone: schedule?.timeZone ?? "UTC"
        }) === "Mon"
      bot.changeThread(bot.state.orchestrator.id, {
        status: "idle",
        statusDetail: null,
        lastReport: { headline: isMonday ? "Prices of the week are written down" : "Nothing new" }
      })
      if (isMonday) {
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
