/*
 * Answers questions about high tide according to how far the use of a connector has come. A first
 * question goes through `answer`, which hands the use to `tell`, or offers the connector where
 * there is no use. What the user then decides comes back through `goOn`, which closes the tool
 * call that waited for consent, or falls back to `tell`. Both paths quote a tool's result through
 * `toText`.
 */
import type { CallToolResult } from "@modelcontextprotocol/client"
import type { ConnectorUse } from "../../connectors/ConnectorTools.ts"
import type { AnswerWriter } from "../answers/AnswerWriter.ts"
import { shorten } from "./quotedQuestion.ts"
import type { Scene } from "./Scene.ts"

/** Answers with what the person has connected. Without it, the tide is out of reach. */
export const connectors: Scene = {
  name: "connectors",
  asksFor: /high tide/i,
  title: (question) => shorten(question, 48),
  answer(answer, { connectorUse }) {
    if (connectorUse) tell(answer, connectorUse)
    else {
      answer.say("The tide tables are on a server that I can't use yet.").askToConnect({
        connectorIds: ["tides"],
        reason: "With it I look up the tide for any day."
      })
    }
  },
  goOn(answer, [given], connectorUse) {
    // An empty list leaves `given` undefined, which is handled like any callback other than a
    // confirmation.
    if (given?.callback.callbackName === "ask_user_confirmation") {
      const { taskCallId, metadata } = given.callback.input
      const name = metadata?.displayName ?? ""
      // The call already stands in the answer under `taskCallId`, so it is completed there. Going
      // through `tell` would add a second call for the same result.
      if (connectorUse?.state === "called") {
        const { result } = connectorUse
        answer.carryOut(taskCallId, `Asked ${name}`, 900, result)
        answer.say(toText(result, name))
      } else {
        // Closes the waiting call first; the state of the use, if there is one, then tells why
        // nothing was asked.
        answer.leaveOut(taskCallId, `Didn't ask ${name}`)
        if (connectorUse) tell(answer, connectorUse)
        else answer.say(`Then I leave ${name} alone.`)
      }
    } else if (connectorUse) tell(answer, connectorUse)
    else answer.say("Then I can't say. Connect it whenever you like, and ask me again.")
  }
}

/**
 * Has one reply for each state. "must ask" and "needs connection" end with a request to the user.
 */
function tell(answer: AnswerWriter, use: ConnectorUse): void {
  const { connector } = use
  const { displayName } = connector
  switch (use.state) {
    case "called": {
      const { call, result } = use
      answer.use({
        name: call.tool,
        working: `Asking ${displayName}`,
        done: `Asked ${displayName}`,
        takesMs: 900,
        integration: { ...connector },
        arguments: () => call.arguments,
        result: result.content,
        hasFailed: result.isError ?? false
      })
      answer.say(toText(result, displayName))
      break
    }
    case "must ask":
      answer.say(`${displayName} can help with that.`).ask([
        {
          name: use.call.tool,
          working: `Ask ${displayName}`,
          integration: connector,
          input: use.call.arguments,
          reason: `This tool of ${displayName} is set to ask first.`
        }
      ])
      break
    case "needs connection":
      answer.say(`${displayName} doesn't let me in any more.`).askToConnect({
        connectorIds: [connector.id],
        mode: "reconnect",
        reason: "Then I go on with your question."
      })
      break
    case "switched off":
      answer.say(`You have switched ${displayName} off. I use it again once you switch it on.`)
      break
    case "no answer":
      answer.say(`${displayName} doesn't answer at the moment. Ask me again later.`)
      break
    case "no tool":
      answer.say(`${displayName} has no tool that I could use for that.`)
  }
}

/**
 * Quotes the text parts of a result and drops the other kinds. The pattern matches at the start of
 * each line, blank ones too, so that several parts stay in one quote: "a" and "b" are joined to
 * "a\n\nb" and become "> a\n> \n> b". Without text parts the fallback words are quoted.
 */
function toText({ content, isError }: CallToolResult, displayName: string): string {
  const texts = content.flatMap((part) => (part.type === "text" ? [part.text.trim()] : []))
  const text = texts.join("\n\n") || "nothing that I could read out"
  return `${displayName} ${isError ? "couldn't do it" : "says"}:\n\n${text.replace(/^/gm, "> ")}`
}
