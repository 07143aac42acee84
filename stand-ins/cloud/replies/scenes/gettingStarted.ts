/*
 * Replies to a request for a first tour with a fixed list of example tasks. The suggestion sends a
 * text that begins with the skill's slug, and the pattern accepts a hyphen so that this text leads
 * back here. Change slug, content and pattern together.
 */
import { skillIds } from "../../skills/firstSkills.ts"
import type { Scene } from "./Scene.ts"

/** Shows newcomers what there is. */
export const gettingStarted: Scene = {
  name: "getting started",
  asksFor: /getting[ -]started/i,
  title: "Getting started",
  suggestion: {
    title: "Show me what you can do",
    content: "/getting-started What could you take off my hands?",
    skill: { id: skillIds.gettingStarted, slug: "getting-started" }
  },
  answer(answer) {
    answer.say(`Hand me a task, not only a question. For example:

- **Compare.** “Compare four storage plans for the ripening room.” You get a table with its sources.
- **Write.** “Write the label text for Low Tide.” It opens beside the chat, and you change it there.
- **Do.** “Remind the market people about the price list.” I ask before anything leaves the house.

You can go on with other things meanwhile. The chat has a red dot when something waits for you.`)
  }
}
