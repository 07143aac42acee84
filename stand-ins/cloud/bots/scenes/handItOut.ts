import type { Scene } from "./Scene.ts"

/** Three workers: one fails and is tried again, one opens a pull request. */
export const handItOut: Scene = {
  name: "handItOut",
  words: /\bhand it out\b/i,
  steps: {
    begin(bot) {
      const prices = bot.startThread({ title: "Prices of fish", kind: "worker", role: "worker" })
      const weather = bot.startThread({
        title: "Weather of the week",
        kind: "worker",
        role: "worker"
      })
      const code = bot.startThread({
        title: "Deposit for returned jars",
        kind: "code_remote",
        repository: "https://github.com/noralindqvist/market-stall",
        pullRequests: []
      })
      return { step: "stumble", afterMs: 4000, memory: { prices, weather, code } }
    },
    stumble(bot, { memory }) {
      bot.changeThread(memory["weather"]!, {
        status: "failed",
        statusDetail: "The weather service did not answer"
      })
      bot.changeThread(memory["prices"]!, {
        status: "idle",
        lastReport: { headline: "Cod 12 % dearer, herring as before", end: "done" }
      })
      return { step: "again", afterMs: 3000 }
    },
    again(bot, { memory }) {
      bot.changeThread(memory["weather"]!, { status: "working", statusDetail: "Tries again" })
      return { step: "finish", afterMs: 4000 }
    },
    finish(bot, { memory }) {
      bot.changeThread(memory["weather"]!, {
        status: "idle",
        statusDetail: null,
        lastReport: { headline: "Dry until Friday, then wind from the west", end: "done" }
      })
      bot.changeThread(memory["code"]!, {
        status: "idle",
        lastReport: { headline: "Opened a pull request", end: "done" },
        pullRequests: [
          {
            title: "Deposit for returned jars",
            state: "open",
            checks: "passed",
            url: "https://github.com/noralindqvist/market-stall/pull/214"
          }
        ]
      })
      return null
    }
  }
}
