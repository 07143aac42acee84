/*
 * Plays a bot that splits work among three threads and gathers what comes back. `begin` starts and
 * briefs them, `stumble` reports the prices and the failed weather, `again` briefs the weather
 * thread once more, and `finish` closes the rest. The steps follow each other by delays alone, 4,
 * 3 and 4 seconds, so the end comes about 11 seconds after the start. The thread ids from `begin`
 * travel in the memory, and the later steps find their threads by them.
 */
import { botTools } from "#shared/records/bots/botTools.ts"
import { says, started } from "./asked.ts"
import type { Scene } from "./Scene.ts"

/** Three workers: one fails and is tried again, one opens a pull request. */
export const handItOut: Scene = {
  name: "handItOut",
  words: /\bhand it out\b/i,
  steps: {
    // All three threads are started before the bot's turn is written, because the turn names their
    // ids in its calls.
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
      bot.wake({
        does(turn) {
          turn.think("Three things that don't need each other: three threads.")
          // The result of `call` is dropped here: the writer is changed in place, and the chaining
          // elsewhere is only a shorter way to write it.
          for (const id of [prices, weather, code])
            turn.call(botTools.startThread, started(bot, id))
          return turn.say("Three threads are at work. I tell you what comes of them.")
        }
      })
      bot.brief(prices, "Write down what fish costs this week, and what has changed.", (turn) =>
        turn
          .call("search_web", { input: { query: "fish prices harbour" }, gives: "12 pages" })
          .wait(1500)
          .say("Cod is 12 % dearer than last week, herring costs the same.")
      )
      bot.brief(weather, "Find out whether it stays dry until the market.", (turn) =>
        turn.fail("The weather service did not answer", "tool_failed")
      )
      bot.brief(code, "Add a deposit for returned jars to the stall's shop.", (turn) =>
        turn.run("npm test", { prints: "31 passed" }).say("It adds up, and the tests pass.")
      )
      return { step: "stumble", afterMs: 4000, memory: { prices, weather, code } }
    },
    // Changes a thread's state before it reports on it, and uses the same words for both, so that
    // the thread and the report agree. The code thread isn't touched and goes on until `finish`.
    stumble(bot, { memory }) {
      // The cast checks nothing. It rests on `begin` having stored these keys, and a key renamed
      // there has to be renamed here as well.
      const { prices, weather } = memory as Readonly<Record<"prices" | "weather", string>>
      const reason = "The weather service did not answer"
      bot.changeThread(weather, { status: "failed", statusDetail: reason })
      const headline = "Cod 12 % dearer, herring as before"
      bot.changeThread(prices, { status: "idle", lastReport: { headline, end: "done" } })
      bot.report(prices, "done", headline, says("The prices are there. Cod went up."))
      bot.report(weather, "failed", reason, (turn) =>
        turn.call(botTools.startThread, started(bot, weather)).say("I try the weather again.")
      )
      return { step: "again", afterMs: 3000 }
    },
    // Uses the same thread again, not a new one, so the second try stands below the failed one.
    // The state goes back to "working" first, which also replaces the failure in `statusDetail`.
    again(bot, { memory }) {
      bot.changeThread(memory["weather"]!, { status: "working", statusDetail: "Tries again" })
      bot.brief(memory["weather"]!, "Once more: does it stay dry?", (turn) =>
        turn.wait(1500).say("Dry until Friday, then wind from the west.")
      )
      return { step: "finish", afterMs: 4000 }
    },
    finish(bot, { memory }) {
      const { weather, code } = memory as Readonly<Record<"weather" | "code", string>>
      const forecast = "Dry until Friday, then wind from the west"
      // Without the null, "Tries again" would stay on a thread that is done.
      bot.changeThread(weather, {
        status: "idle",
        statusDetail: null,
        lastReport: { headline: forecast, end: "done" }
      })
      bot.changeThread(code, {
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
      // The weather gets a report without a turn. The bot speaks once, with the report on the code
      // thread below, and sums up all three there.
      bot.report(weather, "done", forecast, undefined)
      bot.report(code, "done", "Opened a pull request", (turn) =>
        turn.say(
          [
            "All three are done:",
            "",
            "- Cod is 12 % dearer, herring costs the same.",
            "- It stays dry until Friday.",
            "- The deposit waits for your look at the [pull request](https://github.com/noralindqvist/market-stall/pull/214)."
          ].join("\n")
        )
      )
      return null
    }
  }
}
