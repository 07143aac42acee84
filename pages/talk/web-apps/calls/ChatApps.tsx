import { useEffect } from "react"
import { useChat } from "../../conversation/index.ts"
import { QuorvelAppPanel } from "../QuorvelAppPanel.tsx"
import { listOfferedTools } from "./listOfferedTools.ts"
import { useAppTools } from "./useAppTools.ts"

/** The app beside the chat, and what it and the desktop lend to the chat's answers. */
export function ChatApps() {
  const { conversation } = useChat()
  const api = useAppTools()
  useEffect(
    () => (api ? conversation.lendAppTools(() => listOfferedTools(api)) : undefined),
    [api, conversation]
  )
  return <QuorvelAppPanel />
}
