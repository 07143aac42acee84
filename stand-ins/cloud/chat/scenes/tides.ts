/*
 * Answers questions about high tide in two steps: `answer` shows a pending request to enable a
 * connector, and `goOn` chooses the closing words by whether the user's reply lists a connected
 * one.
 */
import type { Scene } from "./Scene.ts"

/** Needs a connector that the user may have added, but not connected. */
export const tides: Scene = {
  name: "tides",
  asksFor: /high tide/i,
  title: "High tide",
  answer(answer) {
    answer.say("The tide tables are on a server that I can't use yet.").show({
      type: "task_callback",
      callbackId: "tides",
      callbackName: "ask_enable_connector",
      input: { connectorIds: ["tides"], reason: "With it I look up the tide for any day." },
      result: { status: "pending" }
    })
  },
  goOn(answer, [given]) {
    // A missing reply, value or list counts as nothing connected. The cast checks nothing at run
    // time.
    const { connectedConnectorIds = [] } = (given?.value ?? {}) as {
      readonly connectedConnectorIds?: readonly string[]
    }
    answer.say(
      connectedConnectorIds.length > 0
        ? "Thank you, now I can look it up."
        : "Then I can't say for sure. The harbour office has the tables on its door."
    )
  }
}
