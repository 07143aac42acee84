/*
 * Shows an app of a plugin in a single turn and ends at once, waiting for nothing. Names, tool and
 * version are read from `marketPlan`, so the call always fits the plugin that the route describes.
 */
import { marketPlan } from "../routes/plugins.ts"
import type { Scene } from "./Scene.ts"

/** Shows an app that a plugin has brought. */
export const showMarket: Scene = {
  name: "showMarket",
  words: /\bshow me the market\b/i,
  steps: {
    begin(bot) {
      const { pluginId: id, version, server, tool, title: name } = marketPlan
      bot.wake({
        does: (turn) =>
          turn
            .call(`${server}.${tool}`, {
              input: { day: "Saturday" },
              gives: "Stalls 2 and 7 are taken.",
              plugin: { name, id, version }
            })
            .say("Stalls 2 and 7 are taken. Choose one in the plan.")
      })
      return null
    }
  }
}
