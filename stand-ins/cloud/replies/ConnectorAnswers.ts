/*
 * Asks connectors on behalf of a new message or a resumed answer, and gives a ConnectorUse, or
 * undefined where there is nothing to ask. Both ways lead through #once, which keeps running work
 * by key, so that a repeated request gets the same promise instead of a second call. For a message
 * this has to run before Replies.send, since one that has been taken already is skipped.
 */
import type { ResumeRequest, SendRequest } from "#shared/records/chat/index.ts"
import { getPendingTaskCallbackChunks } from "#shared/records/task-callbacks/index.ts"
import type { Chats } from "../chats/Chats.ts"
import type { ConnectorCall, ConnectorTools, ConnectorUse } from "../connectors/ConnectorTools.ts"
import type { Replies } from "./Replies.ts"

/** Asks people's connectors for what answers need, before these are written. */
export class ConnectorAnswers {
  readonly #chats: Chats
  readonly #replies: Replies
  readonly #tools: ConnectorTools
  /** Requests come twice when a connection breaks, and a server shall do things once. */
  readonly #underWay = new Map<string, Promise<ConnectorUse | undefined>>()

  constructor(chats: Chats, replies: Replies, tools: ConnectorTools) {
    this.#chats = chats
    this.#replies = replies
    this.#tools = tools
  }

  forMessage(request: SendRequest): Promise<ConnectorUse | undefined> {
    if (this.#replies.hasTaken(request)) return Promise.resolve(undefined)
    return this.#once(request.requestId, () =>
      this.#tools.answer(this.#replies.readQuestion(request), request.integrations)
    )
  }

  /** Goes on where the person has connected something, or allowed a call. */
  forResumption(request: ResumeRequest): Promise<ConnectorUse | undefined> {
    const { chatId, messageId: id, messageVersion: version, callbackResults = [] } = request
    if (callbackResults.length === 0) return Promise.resolve(undefined)
    const conversation = this.#chats.open(chatId)
    const { contentChunks, parentId, parentVersion } = conversation.message({ id, version })
    // Only the first pending callback counts. Results for another one, or for one that is no
    // longer pending, lead to undefined.
    const [pending] = getPendingTaskCallbackChunks(contentChunks ?? [])
    const given = callbackResults.find(({ callbackId }) => callbackId === pending?.callbackId)
    if (!pending || !given) return Promise.resolve(undefined)
    // The key holds the version and the callback, so a later question in the same message is work
    // of its own.
    return this.#once(`${id}@${version}/${pending.callbackId}`, async () => {
      if (pending.callbackName === "ask_enable_connector") {
        const { connectedConnectorIds = [] } = (given.result ?? {}) as {
          readonly connectedConnectorIds?: readonly string[]
        }
        if (connectedConnectorIds.length === 0) return undefined
        // The question is the parent of the answer that waits. It is asked again, with just the
        // connectors that the person has now connected.
        const asked = conversation.message({ id: parentId!, version: parentVersion! })
        return this.#tools.answer(asked.content ?? "", connectedConnectorIds, { isWanted: true })
      }
      if (pending.callbackName !== "ask_user_confirmation") return undefined
      const { confirmation } = (given.result ?? {}) as { readonly confirmation?: string }
      const { metadata, taskName: tool, taskInput } = pending.input
      const connectorId = metadata?.integrationId
      // Whatever is not "allow", a missing result included, leaves the call undone.
      if (confirmation !== "allow" || connectorId === undefined) return undefined
      const call = { tool, arguments: (taskInput ?? {}) as ConnectorCall["arguments"] }
      return this.#tools.call(connectorId, call, given.rememberScope === "user")
    })
  }

  #once(
    key: string,
    use: () => Promise<ConnectorUse | undefined>
  ): Promise<ConnectorUse | undefined> {
    const known = this.#underWay.get(key)
    if (known) return known
    // A failure clears the key too, so a later request can try again. Those who share the promise
    // get the same error.
    const begun = use().finally(() => {
      // By the next turn, whoever has waited for it has written it down.
      setImmediate(() => this.#underWay.delete(key))
    })
    this.#underWay.set(key, begun)
    return begun
  }
}
