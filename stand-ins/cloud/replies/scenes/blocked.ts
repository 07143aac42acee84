/*
 * Gives a different refusal in turn, chosen by how many answers of this scene the chat already
 * shows. `goesOnWith` accepts practically any text, so the scene keeps the chat until
 * `chooseScene` finds one with a better claim.
 */
import type { Scene } from "./Scene.ts"

/** What an organization does not want, one kind after the other. The last answer breaks off. */
export const blocked: Scene = {
  name: "blocked",
  asksFor: /blocked|forbidden|not allowed/i,
  goesOnWith: /./,
  title: "Things that are not allowed",
  answer(answer, { earlier }) {
    if (earlier === 0) {
      answer
        .mark({ moderationCategory: "unqualified_health" })
        .warn("This is no advice from a doctor.")
        .say(
          "I can't tell whether you may eat raw milk cheese now. Please ask your doctor or midwife."
        )
    } else if (earlier === 1) {
      const rule = {
        name: "No customer data in searches",
        url: "https://tidewater.example/rules#3"
      }
      answer
        .mark({
          guardrails: [
            { action: "block", point: "tool_input", toolName: "web_search", rules: [rule] },
            { action: "notify", point: "output" }
          ]
        })
        .say(
          "I didn't search for that name: your organization keeps customers' names out of searches."
        )
    } else {
      // Reached from the third answer on, however many follow. The text stops in the middle of a
      // sentence, so `fail` has to come last in the chain.
      answer
        .say(
          "I'll go through the list one by one. The first entry is fine. The second one, however, needs"
        )
        .fail()
    }
  }
}
