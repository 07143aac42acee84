import { useState } from "react"
import { readDefaultIntegrations } from "../../../parts/connectors/index.ts"
import { useChat } from "../../../talk/conversation/index.ts"
import { useSwitchOnConnectors } from "../composer/useSwitchOnConnectors.ts"

/** In the composer: a chat goes on with its connectors, and a new one begins with those chosen last. */
export function GoOnWithConnectors() {
  const { chat, chatId } = useChat()
  const [isNew] = useState(chatId === null)
  if (isNew) return <SwitchOn read={readDefaultIntegrations} />
  return chat && <SwitchOn read={() => chat.integrations ?? []} />
}

function SwitchOn({ read }: { readonly read: () => readonly string[] }) {
  const [ids] = useState(read)
  useSwitchOnConnectors(ids)
  return null
}
