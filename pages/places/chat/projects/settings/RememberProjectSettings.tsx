import { useEffect, useEffectEvent } from "react"
import { useChatInputFormController } from "../../../../talk/composer/index.ts"
import { readProjectInputValues } from "./projectInputValues.ts"
import { useProjectChatSettings } from "./useProjectChatSettings.ts"

/** In the composer of a project's new chat: the next one begins with the same mode and tools. */
export function RememberProjectSettings({ projectId }: { readonly projectId: string }) {
  const [, change] = useProjectChatSettings({ id: projectId })
  const { value: mode } = useChatInputFormController({ name: "mode" }).field
  const { value: tools } = useChatInputFormController({ name: "tools" }).field

  const remember = useEffectEvent((chosen: { mode: typeof mode; tools: typeof tools }) => {
    const { mode = "fast", tools = {} } = readProjectInputValues(projectId)
    const isKnown = JSON.stringify({ mode, tools }) === JSON.stringify(chosen)
    if (!isKnown) change(chosen)
  })
  useEffect(() => remember({ mode, tools }), [mode, tools])
  return null
}
