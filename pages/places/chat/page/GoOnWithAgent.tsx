import { useEffect, useEffectEvent, useRef } from "react"
import { captureException } from "../../../base/telemetry/index.ts"
import { useChatComposer } from "../../../talk/composer/index.ts"
import { useChat } from "../../../talk/conversation/index.ts"
import { findAgent } from "../composer/findAgent.ts"

/** In the composer of an earlier chat: the agent that has answered last answers again, if it is still there. */
export function GoOnWithAgent() {
  const composer = useChatComposer()
  const { messages } = useChat()
  const last = messages.findLast(({ role }) => role === "assistant")
  const hasBegun = useRef(false)
  const begin = useEffectEvent(async (id: string) => {
    const agent = await findAgent(id)
    if (agent && !composer.getValues().agent) composer.setValues({ agent })
  })
  useEffect(() => {
    if (!last || hasBegun.current) return
    // From now on, only the user chooses.
    hasBegun.current = true
    if (last.agentId) begin(last.agentId).catch(captureException)
  }, [last])
  return null
}
