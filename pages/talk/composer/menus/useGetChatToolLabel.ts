import { useTranslations } from "../../../base/i18n/index.ts"
import { useGetToolLabels } from "../chips/SlashNodeDisplay.tsx"

const named = ["canvas", "imagegen", "websearch"] as const

/** What a chat's features are called: each switches several tools of the assistant. */
export function useGetChatToolLabel(): (tool: string) => string {
  const t = useTranslations("Chat.chat_input.tools")
  const getToolLabel = useGetToolLabels()
  return (tool) => {
    const known = named.find((one) => one === tool)
    return known ? t(known) : getToolLabel(tool)
  }
}
