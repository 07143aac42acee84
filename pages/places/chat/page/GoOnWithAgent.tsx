import { useEffect, useEffectEvent, useRef } from "react"
import { captureException } from "../../../base/telemetry/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { useChatComposer } from "../../../talk/composer/index.ts"
import { useChat } from "../../../talk/conversation/index.ts"

/** In the composer of an earlier chat: the agent that has answered last answers again, if it is still there. */
export function GoOnWithAgent() {
  const composer = useChatComposer()
  const { messages } = useChat()
  const last = messages.findLast(({ role }) => role === "assistant")
  const hasBegun = useRef(false)
  const begin = useEffectEvent(async (id: string) => {
    const agents = await queryClient.ensureQueryData(procedureUtils.agent.list.queryOptions())
    if (!agents.some((agent) => agent.id === id) || composer.getValues().agent) return
    composer.setValues({ agent: { is: "wendle-agent", id } })
  })
  useEffect(() => {
    if (!last || hasBegun.current) return
    // From now on, only the user chooses.
    hasBegun.current = true
    if (last.agentId) begin(last.agentId).catch(captureException)
  }, [last])
  return null
}
