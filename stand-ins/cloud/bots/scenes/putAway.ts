import { says } from "./asked.ts"
import type { Scene } from "./Scene.ts"

/** It archives what it has begun in a folder of the user's computer: the session there ends with it. */
export const putAway: Scene = {
  name: "putAway",
  words: /\bput away (?<folder>[~/]\S*)/i,
  steps: {
    begin(bot, { memory }) {
      const threads = bot.state.threads.filter(({ folder }) => folder === memory["folder"])
      for (const { id } of threads) bot.changeThread(id, { status: "archived", statusDetail: null })
      bot.wake({ does: says(threads.length > 0 ? "It is put away." : "I have nothing there.") })
      return null
    }
  }
}
