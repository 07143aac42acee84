/*
 * Answers requests about a session's tabs that reach the page as window messages, each with a port
 * for the reply. hearTabRequest picks them out, answer finds the dispatcher by the channel's name,
 * and the work is done by the listener that has subscribed for that session. Whatever goes wrong
 * on the way, the asker is told "unavailable".
 */
import { Schema } from "effect"
import {
  decodeTabMessage,
  tabRequests,
  type TabAnswer,
  type TabRequest,
  type TabRequestName
} from "#shared/desktop/modules/index.ts"
import { makeTabChannel, tabUnavailable } from "./makeTabChannel.ts"

function tabChannel<Name extends TabRequestName>(name: Name) {
  const { request, answer } = tabRequests[name]
  // Decoding gives a promise that may reject, while encoding is synchronous and may throw. Both
  // failures end in the catch of answer.
  return makeTabChannel<TabRequest<Name>, TabAnswer<Name>>(
    Schema.decodeUnknownPromise(request),
    Schema.encodeUnknownSync(answer)
  )
}

/** What the main process asks of the panels of a session. */
export const tabChannels = {
  list: tabChannel("list"),
  open: tabChannel("open"),
  close: tabChannel("close"),
  focus: tabChannel("focus"),
  move: tabChannel("move"),
  setWorkbench: tabChannel("setWorkbench")
}

const tabDispatchers = new Map(
  Object.entries(tabChannels).map(([name, { dispatch }]) => [name, dispatch])
)

/** Answers the tab requests that the bridge script posts to the page, from now on and each once. */
export function answerTabRequests(): void {
  // A second call adds nothing, because the browser ignores a listener that is already registered
  // as the same function.
  window.addEventListener("message", hearTabRequest)
}

function hearTabRequest({ source, data, ports: [port] }: MessageEvent<unknown>): void {
  const message = source === window ? decodeTabMessage(data) : null
  if (message && port) void answer(message.channel, message.input, port)
}

async function answer(channel: string, input: unknown, port: MessagePort): Promise<void> {
  try {
    // An unknown channel has no dispatcher and gives undefined, which the next line turns into
    // "unavailable".
    const result = await tabDispatchers.get(channel)?.(input)
    port.postMessage(result ?? tabUnavailable)
  } catch {
    port.postMessage(tabUnavailable)
  } finally {
    port.close()
  }
}
