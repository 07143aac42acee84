/*
 * Answers a question about the high tide through a connected server, and goes on with that answer
 * once a call has ended or the person has decided. Both entry points hand the state of the
 * connector to `tell`, which turns it into a step, a request or a plain sentence. Only a call that
 * was under way takes another path, through `tellOutcome`, because its step may still be open and
 * has to be closed first. Without a connector state there is nothing to call, so the scene asks
 * for a connection or gives up politely.
 */
import type { CallToolResult } from "@modelcontextprotocol/client"
import type { AnswerWriter } from "../../answers/AnswerWriter.ts"
import {
  callTakesAtMostMs,
  type ConnectorCall,
  type ConnectorUse
} from "../../connectors/ConnectorTools.ts"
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
  // With nothing given, it is the call that has news. After a confirmation the state decides:
  // "calling" means that the step is carried out, anything else that it is left out and the new
  // state told. Other callbacks go straight to `tell`.
  goOn(answer, [given], connectorUse) {
    if (!given && connectorUse) tellOutcome(answer, connectorUse)
    else if (given?.callback.callbackName === "ask_user_confirmation") {
      const { taskCallId, metadata } = given.callback.input
      const name = metadata?.displayName ?? ""
      if (connectorUse?.state === "calling") {
        answer.carryOut(taskCallId, `Asked ${name}`, longestCallMs, noResult)
        tellOfSilence(answer, name)
      } else {
        answer.leaveOut(taskCallId, `Didn't ask ${name}`)
        if (connectorUse) tell(answer, connectorUse)
        else answer.say(`Then I leave ${name} alone.`)
      }
    } else if (connectorUse) tell(answer, connectorUse)
    else answer.say("Then I can't say. Connect it whenever you like, and ask me again.")
  }
}

/** Longer than anybody waits for a server. Its answer comes before, or news of its failure. */
const longestCallMs = callTakesAtMostMs + 10_000

const noResult: CallToolResult = { content: [], isError: true }

/** Goes on with a call that was under way. */
function tellOutcome(answer: AnswerWriter, use: ConnectorUse): void {
  const { displayName } = use.connector
  const result = use.state === "called" ? use.result : noResult
  // An open step gets the real result, or `noResult` when the call ended in any state but
  // "called".
  if (answer.openCall) answer.endCall(answer.openCall, `Asked ${displayName}`, result)
  else if (use.state === "called") {
    // The server was faster than the answer, which had not come to the call yet.
    const { content, isError = false } = result
    answer.use({ ...describeCall(use), takesMs: 0, result: content, hasFailed: isError })
  }
  if (use.state === "called") answer.say(toText(result, displayName))
  else tell(answer, use)
}

const tellOfSilence = (answer: AnswerWriter, displayName: string): AnswerWriter =>
  answer.say(`${displayName} doesn't answer at the moment. Ask me again later.`)

function tell(answer: AnswerWriter, use: ConnectorUse): void {
  const { connector } = use
  const { displayName } = connector
  switch (use.state) {
    case "calling":
      // Written as a failure that takes longer than any call may, so these words stand only if no
      // outcome comes first.
      answer.use({ ...describeCall(use), takesMs: longestCallMs, hasFailed: true })
      tellOfSilence(answer, displayName)
      break
    case "must ask":
      answer.say(`${displayName} can help with that.`).ask([
        {
          name: use.call.tool,
          working: `Ask ${displayName}`,
          integration: connector,
          input: use.call.arguments,
          reason: use.isForTask
            ? `This task may not use ${displayName} by itself.`
            : `This tool of ${displayName} is set to ask first.`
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
      tellOfSilence(answer, displayName)
      break
    case "no tool":
      answer.say(`${displayName} has no tool that I could use for that.`)
  }
}

/**
 * Takes only the states that carry a call, so "needs connection" and its like can't be passed by
 * mistake unless they have one.
 */
const describeCall = ({
  connector,
  call
}: Extract<ConnectorUse, { readonly call: ConnectorCall }>) => ({
  name: call.tool,
  working: `Asking ${connector.displayName}`,
  done: `Asked ${connector.displayName}`,
  integration: { ...connector },
  arguments: () => call.arguments
})

function toText({ content, isError }: CallToolResult, displayName: string): string {
  const texts = content.flatMap((part) => (part.type === "text" ? [part.text.trim()] : []))
  const hasPicture = content.some(({ type }) => type === "image")
  const text =
    texts.join("\n\n") ||
    (hasPicture ? "a picture, which stands with the step above" : "nothing that I could read out")
  // Every line gets its own mark, blank ones too, so that "High 14:10\n\nLow 20:25" stays one
  // quotation of three lines.
  return `${displayName} ${isError ? "couldn't do it" : "says"}:\n\n${text.replace(/^/gm, "> ")}`
}
